#pragma once
#include <functional>

#include "engine/ui/InputField.h"
#include "game/ui/BaseUIPanel.h"

// Logging in with an e-mail address and a password, which works on any device.
namespace vobrk {

class EmailLoginNotification : public BaseUIPanel {
public:
    EL(InputField, emailInputField);
    EL(InputField, passwordInputField);
    EL(Button, loginBtn);
    EL(Button, registerBtn);
    EL(Button, closeBtn);

    // Logs in. The login scene sets this.
    static inline std::function<void(const std::string& email, const std::string& password, bool isRegister)>
        login;

protected:
    void Awake() override;
    void OnShow() override;
};

// Creates a new account, or adds an address to a guest's account.
class EmailRegisterNotification : public BaseUIPanel {
public:
    EL(InputField, emailInputField);
    EL(InputField, passwordInputField);
    EL(Button, registerBtn);
    EL(Button, showPasswordBtn);
    EL(Button, closeBtn);
    EL(Label, titleDoubleText);

    void ShowWithParams(bool bindsAccount);

protected:
    void Awake() override;
    void OnShow() override;

private:
    void ShowPassword(bool isShown);
    void OnRegisterBtnClick();

    bool isBinding = false;
    bool isPasswordInputFieldShow = false;
};

}  // namespace vobrk
