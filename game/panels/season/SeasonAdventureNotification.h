#pragma once
#include "engine/ui/Slider.h"
#include "game/panels/kit/Countdown.h"
#include "game/panels/kit/Pages.h"

namespace vobrk {

// The season: the way into its run, and a tab for each of its other pages.
class SeasonAdventureNotification : public BaseUIPanel {
public:
    enum Page { Enter, Talents, Pass, Tasks, Privilege, Team, Shop, TreasureBox };

    EL(Button, closeBtn);
    EL(Button, ruleBtn);
    EL(Button, storyBtn);
    EL(Countdown, countDown);
    EL(Box, seasonLevelObj);
    EL(Label, seasonLevelText);
    EL(Label, experienceText);
    EL(Slider, progressLine);
    EL(Box, moneyUI1);
    EL(Box, moneyUI2);
    EL(Box, moneyUI3);
    Pages pages{*this, "pageTab", "pages"};

    void ShowWithParams(int viewIndex);
    void GotoTargetPanel(int index);
    void OnCloseBtnClick();

protected:
    void Awake() override;
    void OnShow() override;
    void OnHide() override;

private:
    void SetPages();
    void ShowHeader(int page);
    void UpdateSeasonLevelInfo();
    void TellStoryOnce();
    void BeginAnew();

    int64_t shownEnd = 0;  // when the season on the pages ends
};

}  // namespace vobrk
