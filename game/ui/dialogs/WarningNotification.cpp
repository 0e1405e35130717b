#include "game/ui/dialogs/WarningNotification.h"

#include "game/ui/HearOnlyLater.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIPositions.h"
#include "game/ui/dialogs/AnswerByKeys.h"

namespace vobrk {

namespace {
const PanelClass<WarningNotification> registered;
}

void WarningNotification::Awake() {
    BaseUIPanel::Awake();
    instance = this;
    baseTextSize = messageText->Size();
    Utils::SetScrollRectInUIElement(*GetNotification(), *scrollRect);
    GetNotification()->onOutAnimationsStart.Add(On(this, &WarningNotification::OnOutAnimationsStart));
}

bool WarningNotification::IsShown(const std::string& message) {
    return instance && instance->GetNotification()->IsVisible() && instance->messageText->text == message;
}

void WarningNotification::Update() { AnswerByKeys(closeBtn.Get(), closeBtn.Get()); }

void WarningNotification::Show(const std::string& title, const std::string& message, bool canClickHide,
                               bool cannotHide, std::function<void()> clickAction) {
    Data data{title, message, canClickHide, cannotHide, std::move(clickAction)};
    if (GetNotification()->IsVisible() && !isFirst) return dataList.push_back(std::move(data));
    isFirst = false;
    UpdateView(data);
}

void WarningNotification::UpdateView(const Data& data) {
    titleText->text = data.title;
    messageText->text = data.message;
    float needed = messageText->PreferredHeight();
    scrollRect->vertical = needed > baseTextSize.y;
    scrollRect->catchesPointer = scrollRect->vertical;
    if (scrollRect->vertical) messageText->sizeDelta = {baseTextSize.x, needed + 20};
    messageText->anchoredPosition = {0, 0};
    GetNotification()->cannotHide = data.cannotHide;
    closeBtn->onClick.Clear();
    if (data.canClickHide) {
        closeBtn->AddClick([this, action = data.clickAction] {
            if (action) action();
            Hide();
        });
    }
    BaseUIPanel::Show();
    HearOnlyLater(*this, secondsOfDoubleTap);
}

void WarningNotification::OnOutAnimationsStart() {
    if (dataList.empty()) return;
    Data next = std::move(dataList.front());
    dataList.pop_front();
    UpdateView(next);
}

}  // namespace vobrk
