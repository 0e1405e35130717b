#pragma once
#include "engine/base/FP.h"
#include "game/level/triggers/TriggerAction.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

class PropertyHolder;

// What belongs to the whole battle: what happens in the level, the ways to come back after a death, and the
// buttons to its other panels. A button whose panel nobody has built doesn't show.
class UIGame : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

    void SettingBtnShowOrHide(bool isShown) { settingBtn->SetActive(isShown); }
    void OfferGuide(const std::string& tips);  // which the guide's button opens from now on

protected:
    void Awake() override;
    void Start() override;
    void OnShow() override;
    void Update() override;

private:
    EL(Box, all);
    EL(Label, bannerText);
    EL(Box, finishBannerObj);
    EL(Label, finishBannerText);
    EL(Button, endBtn);
    EL(Button, showReviveNotificationBtn);
    EL(Label, reviveCountTimeText);
    EL(Box, newReviveGroup);
    EL(Label, newReviveTime);
    EL(Button, settingBtn);
    EL(Button, exchangeBtn);
    EL(Button, LevelBtn);
    EL(Button, townBtn);
    EL(Button, guideIntroduceBtn);
    EL(Button, resourceBackPackBtn);
    EL(Box, ping);

    void ShowBanner(int color, const std::string& text, const std::string& sound);
    void OnFinish(bool isWon);
    void OnEndBtnClick();
    void OnLocalCharacterDead();
    void OnLocalCharacterReborn();
    void OnReviveCount(int seconds);
    void OnCloseReviveCount();
    void OnNewReviveTimeCountDown(int seconds, PropertyHolder* holder);
    void ChangeUIType(bool isNew) { all->SetActive(!isNew); }

    std::string showGuideID;
    FP gameOver, ownRevival;  // when, while it is counted down to
};

}  // namespace vobrk
