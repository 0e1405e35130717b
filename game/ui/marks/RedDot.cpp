#include "game/ui/marks/RedDot.h"

#include "engine/base/Kinds.h"
#include "engine/ui/Animate.h"
#include "engine/ui/Widget.h"
#include "engine/world/FieldReader.h"
#include "game/ui/marks/RedDotManager.h"

namespace vobrk {

static const Kinds<Component>::Of<RedDot> registered;

void RedDot::ReadFields(FieldReader& reader) {
    reader.Read("redDotImage", redDotImage);
    reader.Read("nodeName", nodeName);
    reader.Read("once", once);
    reader.Read("liesOnButton", liesOnButton);
}

void RedDot::SetNode(const std::string& newName, bool isOnce, bool isTreeRefreshed) {
    nodeName = newName;
    once = isOnce;
    refreshTree = isTreeRefreshed;
    if (!IsActiveAndEnabled()) return;  // later, then
    OnDisable();
    OnEnable();
}

void RedDot::Clean() {
    once = false;
    nodeName.clear();
    Forget();
    Show(false);
}

void RedDot::OnEnable() {
    Show(false);
    if (nodeName.empty()) return;
    node = RedDotManager::GetNode(nodeName);
    if (!node) return Log::Error("节点名不存在：{0} (RedDotSetting.asset)", nodeName);
    node->onStatusChanged.Add(On(this, &RedDot::Show));
    if (Widget* button = Button(); button && once) button->onClick.Add(On(this, &RedDot::OnClick));
    if (refreshTree) {
        node->Refresh();
    } else {
        node->UpdateActive();
    }
}

void RedDot::OnDisable() {
    Forget();
    SetBeating(false);
}

void RedDot::Forget() {
    if (node) node->onStatusChanged.Remove(On(this, &RedDot::Show));
    if (Widget* button = Button()) button->onClick.Remove(On(this, &RedDot::OnClick));
    node = {};
}

Widget* RedDot::Button() const {
    auto* widget = GetComponent<Widget>();
    return widget && liesOnButton ? widget->ParentWidget() : widget;
}

void RedDot::Show(bool isShown) {
    if (redDotImage) redDotImage->SetActive(isShown);
    SetBeating(isShown);
}

void RedDot::SetBeating(bool isShown) {
    if (isShown == static_cast<bool>(beating)) return;
    if (isShown) {
        beating = RedDotManager::Instance();
        beating->AddAnimator(*this);
    } else {
        beating->RemoveAnimator(*this);
        beating = {};
    }
}

void RedDot::Beat() {
    if (redDotImage) Animate::PunchScale(*redDotImage, {0.3f, 0.3f}, 0.6f, 4);
}

void RedDot::OnClick() {
    if (node) node->MarkSeen();
}

}  // namespace vobrk
