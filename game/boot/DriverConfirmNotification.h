#pragma once
#include <functional>
#include <string>

#include "engine/ui/Elements.h"
#include "engine/ui/Notification.h"

namespace vobrk {

// The confirm dialog of the boot scene, which is there before the game's own.
class DriverConfirmNotification : public Component, public Elements {
public:
    static DriverConfirmNotification* Instance() { return instance.Get(); }

    EL(Button, cancelBtn);
    EL(Button, confirmBtn);
    EL(Label, title);
    EL(Label, content);

    void ShowBaseConfirmNotification(const std::string& titleText, const std::string& contentText,
                                     std::function<void()> onDone, const std::string& confirmText,
                                     const std::string& cancelText, std::function<void()> onCancel,
                                     bool isShowCancelBtn);
    void HideAndDestroy();

protected:
    void Awake() override;

private:
    void Update() override;
    void SetAnswer(Button& button, std::function<void()> answer);

    inline static Ref<DriverConfirmNotification> instance;
    Ref<Notification> notification;
};

}  // namespace vobrk
