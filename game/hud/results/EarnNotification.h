#pragma once
#include "game/config/TalentLevelData.h"
#include "game/hud/results/Loadout.h"
#include "game/hud/results/PartyCard.h"
#include "game/hud/results/RunBar.h"
#include "game/protocol/messages/AnniversaryMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// The first panel after a run: how far it came, what it was worth, who was there and with what. It is filled
// only once, so players who come back from the next panels find it unchanged.
class EarnNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;

protected:
    void Awake() override;

private:
    EL(Button, closeBtn);
    EL(Button, countBtn);
    EL(Button, shareBtn);
    EL(Box, firstShareObj);   // the first one is rewarded
    EL(Box, finishShareObj);  // and has been

    EL(Label, newTimeText);
    EL(Label, periodText);  // the run has outlasted its period
    EL(Label, levelTxt);
    Group<RunBar> runBar{*this, "runBar"};

    EL(Box, gradeObj);
    EL(Label, rewardLevelImage);  // a letter, or a number in it
    EL(Box, talentObj);
    EL(Label, talentLevelTxt);
    EL(Label, talentAddTxt);
    EL(Label, talentExpTxt);
    EL(Slider, talentSlider);

    // Modes with a score instead of a way.
    struct SeasonResult : Elements {
        struct Pass : Elements {
            EL(Image, IconImg);
            EL(Image, CloseImg);
        };
        EL(Label, seasonScoreText);
        EL(Label, teamAddSeasonScoreText);
        Numbered<Pass> PassImg{*this, "PassImg", 5};
    };
    Group<SeasonResult> seasonAdventureObj{*this, "seasonAdventureObj"};
    struct IDBResult : Elements {
        EL(Label, scoreTxt);
        Numbered<Label> headEasy{*this, "headEasy", 5}, headHard{*this, "headHard", 5};
    };
    Group<IDBResult> idbObj{*this, "idbObj"};

    EL(Box, playersRect);
    EL(Image, leftImg);
    EL(Image, rightImg);
    Numbered<PartyCard> HeadBgItem{*this, "HeadBgItem", 4};
    Group<Loadout> loadout{*this, "loadout"};

    void UpdateReward();
    void ShowGrade();
    void ShowTalent();
    void SetAnimShowInfo();
    void ShowSeason();
    void UpdateIDBInfo();
    void UpdateCharacterInfo();
    void PlayerCharacterAnim(int count);
    void ShowLoadout();

    void OnShareBtnClick();
    void ShowShareHints();
    void OnMemoirsShareRewardCallBack(const S2C_MemoirsShareReward& reply);

    C2S_Count count;  // what was settled
    int passedLevels = 0;
    TalentLevelData talentLevelData;
};

}  // namespace vobrk
