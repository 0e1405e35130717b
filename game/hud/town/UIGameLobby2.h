#pragma once
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// The account, shown over the town: who the player is, what the account has, and buttons to what has no place
// in the town. A button whose panel doesn't exist is hidden.
class UIGameLobby2 : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

    // These functions do nothing outside the town.
    static void UpdateUnlockItem();  // the way to the next rank
    static void SetTopBtnGroup();    // makes room for the minimap
    static Widget* GetMailButton();
    // How far the buttons at the left side reach into a canvas of this width; 0: there are none.
    static float WidthOfWays(float canvas);

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override {
        ShowName();
        GetHeadNFrame();
        OnHunterLevelUp();
    }

private:
    EL(Box, all);
    EL(Image, headImage);
    EL(Image, headImageBg);
    EL(Label, nickNameText);
    EL(Label, playerLevelTxt);
    EL(Button, playerLevelBtn);
    Element<Image> playerLevelImage{*this, "playerLevelBtn/Sign"};
    EL(Image, finger);
    EL(Box, TopBtnGroup);
    EL(Box, openPos);  // where that is beside an open minimap
    EL(Box, closePos);
    EL(Button, addDiamondBtn);
    EL(Button, addSummonStoneBtn);
    EL(Button, addCrystalBtn);
    EL(Button, mailBtn);
    EL(Button, settingBtn);
    EL(Box, LeftBtnGroup);
    EL(Button, warTokenBtn);
    Element<Image> warTokenIcon{*this, "warTokenBtn/Sign"};
    EL(Label, WarTokenNameText);
    EL(Button, activityBtn);
    Element<Image> activityIcon{*this, "activityBtn/Sign"};
    EL(Label, activityText);
    EL(Button, giftPackBtn);
    EL(Button, exchangeCodeBtn);
    EL(Button, storeBtn);
    EL(Button, taskBtn);
    EL(Button, shortCutBtn);
    EL(Button, seasonAdventureBtn);
    EL(Button, gotoH5ActivityBtn);

    void ShowName();
    void GetHeadNFrame();
    void OnHunterLevelUp();
    void UpdateUnlockIcon();
    void UpdateSeasonIcon();
    void SetActivity();
};

}  // namespace vobrk
