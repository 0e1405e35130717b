#pragma once
#include "game/panels/kit/Awaited.h"
#include "game/panels/kit/Countdown.h"
#include "game/panels/kit/RewardTrack.h"
#include "game/panels/season/RelicShowcase.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// The passes of the season. One is current. The earlier ones are over, but players can still buy their
// levels.
class SeasonBattlePassPanel : public BaseSubPanel {
public:
    enum State { Over, Current, Locked };
    struct Stage : Elements {
        EL(Image, selectImg);
        EL(Image, icon);
        EL(Label, name);
        EL(Countdown, tips);
        EL(Image, lockImg);
    };
    Group<RelicShowcase> relic{*this, "relic"};
    Rows<Stage> battlePassItem{*this, "battlePassItem"};
    Group<RewardTrack> track{*this, "track"};
    EL(Button, buyLevelBtn);
    EL(Button, upgradeBattlePassBtn);
    EL(Label, overflowText);  // rewards beyond the last level
    RewardRow overflowItem{*this, "overflowItem"};
    EL(Button, overflowBtn);

protected:
    void Awake() override;
    void OnShow() override;

private:
    void Choose(int battleId);
    void ShowPass();
    void ShowStages();
    void ShowOverflow();
    std::vector<TrackLevel> Levels() const;
    const S2C_SeasonBattlePass& Pass() const { return SeasonSystemUtils::GetBattlePassDataById(shown); }

    int shown = 0;    // a pass
    int reached = 0;  // the pass's level to which the list was scrolled; 0: not scrolled yet
    Awaited claim;
};

}  // namespace vobrk
