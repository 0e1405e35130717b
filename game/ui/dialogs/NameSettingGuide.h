#pragma once
#include "engine/base/Routine.h"
#include "engine/ui/InputField.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "game/ui/dialogs/AliceTalkItem.h"

namespace vobrk {

class InputFieldNotification;

// What the dialog for a new player's name has besides: a plate that drops in, a guide who
// talks before and after, and a field for the code of whoever has invited the player.
class NameSettingGuide : public Elements {
public:
    explicit NameSettingGuide(InputFieldNotification& dialog);

    EL(Box, maskedObj);     // darkens the screen while she talks
    EL(Box, clickMaskObj);  // keeps fingers off during the scenes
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

    std::string InviteCode() const;  // none while its field is folded away

    Routine Introduce();
    Routine TakeLeave();  // ends with the game

    void OnSubmitInviteCodeCallBack(const S2C_SubmitInviteCode& reply);

private:
    Routine Talk(std::string text);
    void ShowInput(bool shows);
    void OnClickInviteBtn();
    void OnClickCheckBtn();

    InputFieldNotification& dialog;
};

}  // namespace vobrk
