#include "game/ui/marks/UIRedImageHelper.h"

#include <algorithm>
#include <set>

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "game/core/EventDispatcher.h"
#include "game/core/OrvelTimerManager.h"

namespace vobrk {

static const Kinds<Component>::Of<UIRedImageHelper> registered;

void UIRedImageHelper::ReadFields(FieldReader& reader) {
    reader.Read("redImageObj", redImageObj);
    reader.Read("childHelperList", childHelperList);
}

// Children may be hidden and so wake too late to register themselves.
void UIRedImageHelper::LinkChildren() {
    for (auto& child : childHelperList) {
        if (!child || child == this || child->parentHelper) continue;
        child->parentHelper = this;
        child->LinkChildren();
    }
}

void UIRedImageHelper::OnEnable() {
    for (auto& name : listenEventName)
        EventDispatcher::Instance().AddListener(name, On(this, &UIRedImageHelper::UpdateView));
    if (updateViewAction) UpdateView();
}

void UIRedImageHelper::OnDisable() {
    for (auto& name : listenEventName)
        EventDispatcher::Instance().RemoveListener(name, On(this, &UIRedImageHelper::UpdateView));
}

void UIRedImageHelper::Init(std::string_view eventName, std::function<bool()> check) {
    AddListenerMore(eventName);
    updateViewAction = std::move(check);
    Show(false);
    OrvelTimerManager::Instance()->SetTimer([this] { UpdateView(); }, 0.5, 1, 0, this);
}

void UIRedImageHelper::AddListenerMore(std::string_view eventName) {
    listenEventName.emplace_back(eventName);
    if (IsActiveAndEnabled())
        EventDispatcher::Instance().AddListener(eventName, On(this, &UIRedImageHelper::UpdateView));
}

void UIRedImageHelper::SetParentHelper(UIRedImageHelper& helper) {
    if (&helper == this) return;
    if (parentHelper) std::erase(parentHelper->childHelperList, this);
    parentHelper = &helper;
    helper.childHelperList.push_back(this);
}

void UIRedImageHelper::Clean() {
    OnDisable();
    listenEventName.clear();
    updateViewAction = nullptr;
    UpdateView();  // switches the mark off and tells those above
    if (parentHelper) std::erase(parentHelper->childHelperList, this);
    parentHelper = {};
    for (auto& child : childHelperList) {
        if (child) child->parentHelper = {};
    }
    childHelperList.clear();
}

void UIRedImageHelper::Show(bool isShown) {
    if (redImageObj) redImageObj->SetActive(isShown);
}

void UIRedImageHelper::UpdateView() {
    const bool result = updateViewAction && updateViewAction();
    Show(result);
    if (std::exchange(redActive, result) != result) AllParentUpdate();
}

void UIRedImageHelper::AllParentUpdate() {
    std::set<UIRedImageHelper*> seen;  // a layout may contain a circle
    for (auto* above = parentHelper.Get(); above && seen.insert(above).second;
         above = above->parentHelper.Get())
        above->ParentUpdate();
}

void UIRedImageHelper::ParentUpdate() {
    redActive = std::any_of(childHelperList.begin(), childHelperList.end(),
                            [](auto& child) { return child && child->redActive; });
    Show(redActive);
}

}  // namespace vobrk
