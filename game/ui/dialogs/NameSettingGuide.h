#pragma once
#include "engine/base/Routine.h"
#include "engine/ui/InputField.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "game/ui/dialogs/AliceTalkItem.h"

namespace vobrk {

class InputFieldNotification;

// The extra parts of the dialog for a new player's name: a plate that drops in, a guide who talks before and
// after, and a field for an invitation code.
class NameSettingGuide : public Elements {
public:
    explicit NameSettingGuide(InputFieldNotification& dialog);

    EL(Box, maskedObj);     // darkens the screen while she talks
    EL(Box, clickMaskObj);  // catches touches during the animations and talks
    Group<AliceTalkItem> talkItemObj{*this, "talkItemObj"};
    EL(Box, animObj);
    EL(Box, smokeGroup);
    EL(Label, nameTxt);
    EL(Label, warnTipsTxt);
    EL(Image, checkImg);
    EL(Button, inviteBtn);
    EL(InputField, inviteInputField);
    EL(Button, checkBtn);
    EL(Label, checkTxt);

    std::string InviteCode() const;  // empty while its field is folded away

    Routine Introduce();
    Routine TakeLeave();  // then the game begins

    void OnSubmitInviteCodeCallBack(const S2C_SubmitInviteCode& reply);

private:
    Routine Talk(std::string text);
    void ShowInput(bool shows);
    void OnClickInviteBtn();
    void OnClickCheckBtn();

    InputFieldNotification& dialog;
};

}  // namespace vobrk
