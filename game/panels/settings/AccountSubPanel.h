#pragma once
#include "game/ui/SubPanel.h"

namespace vobrk {

// The player's name, face and progress, and buttons to change the account.
class AccountSubPanel : public BaseSubPanel {
public:
    struct RoleItem : Elements {
        EL(Image, headImage);
        EL(Label, roleLevelText);
        EL(Label, talentLevelText);
    };
    EL(Image, headImage);
    EL(Label, nickNameText);
    EL(Button, changeHeadFrameBtn);
    EL(Label, bigMapFinishNumText);
    EL(Label, towerFinishNumText);
    Rows<RoleItem> role{*this, "role"};
    EL(Button, copyNameBtn);
    EL(Button, renameBtn);
    EL(Button, bindBtn);  // for guests
    EL(Button, transerBlindingBtn);
    EL(Button, exchangeBtn);

    void SetNickName(const std::string& name);

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { UpdateView(); }

private:
    void UpdateView();
};

}  // namespace vobrk
