#pragma once
#include "engine/ui/Tween.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

class PropertyHolder;
struct NPCTalkConfigRow;

// A talk that takes the place of the controls: a line to be tapped away, or some things to choose from.
class UITalk : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override;
    void Start() override;

private:
    EL(Box, talkObj);  // all that it shows
    EL(Image, talkBg);
    EL(Image, headImage);
    EL(Label, nameText);
    EL(Button, messageTextBtn);
    EL(Label, messageText);
    EL(Image, triangleImage);  // the line is complete
    Numbered<Button> playerSelect{*this, "playerSelect", 4};

    void OnStateFrameLocalPlayerCreate();
    void OnNPCTalk(PropertyHolder* player, PropertyHolder* npc, const std::string& term);
    void OnPlayerTalk(PropertyHolder* player, const std::vector<std::string>& texts,
                      const std::vector<bool>& grey);
    void OnTalkEnd();

    void Open(const NPCTalkConfigRow* who);
    static void MakeRoom(bool isTalking);
    void ShowMessage(const std::string& term);
    void OnMessageTextClick();
    void OnPlayerSelectBtnClick(int index);

    TweenPtr typing;
    bool isSetTalkSelect = false;  // this step is answered
    int answerTimer = -1;
};

}  // namespace vobrk
