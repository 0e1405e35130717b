#include "game/ui/BaseUIPanel.h"

#include "engine/base/Kinds.h"
#include "engine/ui/DefaultLayout.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/core/OrvelTimerManager.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

BaseUIPanel::BaseUIPanel() = default;
BaseUIPanel::~BaseUIPanel() = default;

void BaseUIPanel::Awake() {
    BindElements(Owner());
    notification = GetComponent<Notification>();
    if (notification) notification->customData = this;
    UIPanelManager::AddPanel(this);
    if (notification) {
        notification->onShow.Add(On(this, &BaseUIPanel::OnShow));
        notification->onHide.Add(On(this, &BaseUIPanel::OnHideSelf));
    }
    AddListener(EventName::UserDataEvent::OnS2CLogin, On(this, &BaseUIPanel::UpdateByReconnect));
    for (Widget* widget : Owner()->GetComponentsInChildren<Widget>(true)) {
        const SceneObject& object = *widget->Owner();
        if (DefaultLayout::IsCloseButton(object.name) && object.GetComponentInParent<BaseUIPanel>() == this)
            widget->AddClick([this] { Hide(); });
    }
}

void BaseUIPanel::OnEnable() {
    if (!notification && !UIPanelManager::IsMaking()) OnShow();
}

void BaseUIPanel::OnDisable() {
    if (!notification) OnHideSelf();
}

void BaseUIPanel::OnDestroy() {
    OnHideSelf();
    delegateDic.clear();
    for (Reply& reply : repliesAlways) reply.hear(reply.listener, false);
    UIPanelManager::RemovePanel(this);
}

std::string BaseUIPanel::GetSpecialName() const { return std::string(Kinds<Component>::NameOf(*this)); }

void BaseUIPanel::Show() {
    if (notification) notification->Show();
}

void BaseUIPanel::Hide(bool destroy) {
    if (notification) {
        notification->Hide(destroy);
    } else {
        Owner()->SetActive(false);
        if (destroy) World::Destroy(Owner());
    }
}

void BaseUIPanel::OnShow() {
    Attach();
    if (isShow) OnHide();
    isShow = true;
}

void BaseUIPanel::OnHideSelf() {
    if (!isAddEvent) return;
    Detach();
    isShow = false;
    OnHide();
}

void BaseUIPanel::Attach() {
    if (std::exchange(isAddEvent, true)) return;
    for (auto& [name, listener] : delegateDic) EventDispatcher::Instance().AddListener(name, listener);
    for (Reply& reply : replies) reply.hear(reply.listener, true);
}

void BaseUIPanel::Detach() {
    if (!std::exchange(isAddEvent, false)) return;
    for (auto& [name, listener] : delegateDic) EventDispatcher::Instance().RemoveListener(name, listener);
    for (Reply& reply : replies) reply.hear(reply.listener, false);
}

void BaseUIPanel::ResetObj() {
    Detach();
    delegateDic.clear();
}

void BaseUIPanel::AddListener(std::string_view eventName, Delegate listener) {
    auto [place, isNew] = delegateDic.emplace(eventName, listener);
    if (!isNew) throw std::logic_error("该事件已经被注册：" + std::string(eventName));
    if (isAddEvent) EventDispatcher::Instance().AddListener(eventName, listener);
}

void BaseUIPanel::RemoveListener(std::string_view eventName) {
    auto place = delegateDic.find(eventName);
    if (place == delegateDic.end()) return;
    if (isAddEvent) EventDispatcher::Instance().RemoveListener(eventName, place->second);
    delegateDic.erase(place);
}

int32_t BaseUIPanel::After(double seconds, std::function<void()> call) {
    return OrvelTimerManager::Instance()->SetTimer(std::move(call), seconds, 1, 0, this);
}
int32_t BaseUIPanel::Every(double seconds, std::function<void()> call) {
    auto callIfSeen = [this, call = std::move(call)] {
        if (IsActiveAndEnabled()) call();
    };
    return OrvelTimerManager::Instance()->SetTimer(std::move(callIfSeen), seconds, 0, seconds, this);
}

}  // namespace vobrk
