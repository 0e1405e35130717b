#include "game/boot/DriverConfirmNotification.h"

#include "engine/base/Kinds.h"
#include "game/ui/dialogs/AnswerByKeys.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<DriverConfirmNotification> registered;
}

void DriverConfirmNotification::Awake() {
    instance = this;
    BindElements(Owner());
    notification = GetComponent<Notification>();
    notification->customData = this;
    notification->onContainerDisable.Add(Listener<>([this] {
        confirmBtn->onClick.Clear();
        cancelBtn->onClick.Clear();
    }));
}

void DriverConfirmNotification::Update() {
    AnswerByKeys(confirmBtn.Get(), cancelBtn.Object()->IsActive() ? cancelBtn.Get() : confirmBtn.Get());
}

void DriverConfirmNotification::ShowBaseConfirmNotification(
    const std::string& titleText, const std::string& contentText, std::function<void()> onDone,
    const std::string& confirmText, const std::string& cancelText, std::function<void()> onCancel,
    bool isShowCancelBtn) {
    notification->Show();
    title->text = titleText;
    content->text = contentText;
    confirmBtn->text = confirmText;
    cancelBtn->text = cancelText;
    SetAnswer(*confirmBtn, std::move(onDone));
    SetAnswer(*cancelBtn, std::move(onCancel));
    cancelBtn->SetActive(isShowCancelBtn);
}

void DriverConfirmNotification::SetAnswer(Button& button, std::function<void()> answer) {
    button.SetClick([this, answer = std::move(answer)] {
        if (answer) answer();
        notification->Hide();
    });
}

void DriverConfirmNotification::HideAndDestroy() {
    notification->Hide(true);
    instance = nullptr;
}

}  // namespace vobrk
