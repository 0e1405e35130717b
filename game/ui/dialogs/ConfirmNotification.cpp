#include "game/ui/dialogs/ConfirmNotification.h"

#include <algorithm>

#include "engine/world/SceneLoader.h"
#include "game/core/TextUtils.h"
#include "game/ui/HearOnlyLater.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIPositions.h"
#include "game/ui/dialogs/AnswerByKeys.h"

namespace vobrk {

namespace {
const PanelClass<ConfirmNotification> confirm;
const PanelClass<MultiConfirmNotification> multi;
}  // namespace

void ConfirmNotification::Awake() {
    BaseUIPanel::Awake();
    baseContentSizeDelta = scrollRect->Content()->Size();
    Utils::SetScrollRectInUIElement(*GetNotification(), *scrollRect);
    GetNotification()->onOutAnimationsStart.Add(On(this, &ConfirmNotification::OnOutAnimationsStart));
    SceneLoader::On().beforeLoad.Add(On(this, &ConfirmNotification::BeforeSceneLoad));
}

// Escape is easily pressed by accident. So it answers "no" only if that changes nothing.
void ConfirmNotification::Update() {
    AnswerByKeys(confirmBtn.Get(), shown && !shown->onCancel ? cancelBtn.Get() : nullptr);
}

void ConfirmNotification::Show(const std::string& title, const std::string& content,
                               std::function<void()> onDone, std::function<void()> onCancel,
                               const std::string& confirmText) {
    auto data = std::make_shared<Data>();
    data->title = title;
    data->content = content;
    data->confirmText = confirmText;
    data->onDone = std::move(onDone);
    data->onCancel = std::move(onCancel);
    AddToQueue(std::move(data));
}

void ConfirmNotification::StayOnTop() {
    const auto* question = UIPanelManager::GetPanel<ConfirmNotification>();
    if (question && question->GetNotification()->IsVisible()) question->Owner()->SetSiblingIndex(INT32_MAX);
}

void ConfirmNotification::AddToQueue(std::shared_ptr<Data> data) {
    auto isSame = [&](auto& other) { return other->title == data->title && other->content == data->content; };
    const bool isBusy = GetNotification()->IsVisible() && !isFirst;
    if (isBusy && !(shown && isSame(shown))) {
        auto same = std::ranges::find_if(dataQueue, isSame);
        if (same == dataQueue.end()) return dataQueue.push_back(std::move(data));
        *same = std::move(data);
        return;
    }
    isFirst = false;
    shown = std::move(data);
    UpdateView(*shown);
}

void ConfirmNotification::UpdateView(const Data& data) {
    titleText->text = data.title;
    messageText->text = data.content;
    float needed = messageText->PreferredHeight();
    Widget* content = scrollRect->Content();
    scrollRect->vertical = needed > baseContentSizeDelta.y;
    content->sizeDelta = {baseContentSizeDelta.x,
                          (scrollRect->vertical ? needed : baseContentSizeDelta.y) + 14};
    content->anchoredPosition = {0, 0};
    SetAnswer(*confirmBtn, data.onDone);
    SetAnswer(*cancelBtn, data.onCancel);
    confirmBtnText->text = data.confirmText.empty() ? Utils::GetTranslationSafely("确定") : data.confirmText;
    BaseUIPanel::Show();
    HearOnlyLater(*this, secondsOfDoubleTap);
}

void ConfirmNotification::SetAnswer(Widget& button, std::function<void()> answer) {
    button.SetClick([this, answer = std::move(answer)] {
        shown = nullptr;  // the answer may ask the same question again
        if (answer) answer();
        Hide();
    });
}

void ConfirmNotification::OnOutAnimationsStart() {
    if (dataQueue.empty()) return;
    shown = std::move(dataQueue.front());
    dataQueue.pop_front();
    UpdateView(*shown);
}

void ConfirmNotification::BeforeSceneLoad() {
    dataQueue.clear();
    Hide();
}

void MultiConfirmNotification::Show2(const std::string& title, const std::string& content,
                                     std::function<void(int)> onDone, int btnLength,
                                     std::function<void()> onCancel, std::vector<std::string> confirmText) {
    auto data = std::make_shared<MultiData>();
    data->title = title;
    data->content = content;
    data->onCancel = std::move(onCancel);
    data->btnLength = btnLength;
    data->indexAction = std::move(onDone);
    data->confirmTextArray = std::move(confirmText);
    AddToQueue(std::move(data));
}

void MultiConfirmNotification::UpdateView(const Data& data) {
    ConfirmNotification::UpdateView(data);
    auto& request = dynamic_cast<const MultiData&>(data);
    int index = 0;
    for (Button* button : {ConfirmBtn1.Get(), ConfirmBtn2.Get(), ConfirmBtn3.Get(), ConfirmBtn4.Get()}) {
        button->SetActive(index < request.btnLength);
        SetAnswer(*button, [index, action = request.indexAction] {
            if (action) action(index);
        });
        auto& texts = request.confirmTextArray;
        button->text = index < static_cast<int>(texts.size()) ? texts[index] : std::to_string(index + 1);
        index++;
    }
}

}  // namespace vobrk
