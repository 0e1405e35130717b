#pragma once
#include "engine/ui/RecyclingRows.h"
#include "engine/ui/Slider.h"
#include "game/panels/kit/RewardRow.h"

namespace vobrk {

struct TrackLevel {
    int level = 0;
    std::vector<Reward> free{}, paid{};
    RewardState freeState = RewardState::Short, paidState = RewardState::Short;
    bool isBig = false;     // a milestone
    std::string bigText{};  // what is special about it
    bool isLocked = false;  // buying the pass isn't enough for its paid rewards
    int openRarity = -1;    // rarity of a paid card that the player hasn't chosen yet; -1: none
};

// The levels of a pass, each with a free reward and one for players who have bought the pass. Its layout is
// "^^RewardTrack.prefab".
//     Group<RewardTrack> track{*this, "track"};
//     track->onClaim = [this](int level, bool isPaid) { … };
//     track->Show({.level = 7, .exp = 30, .expOfLevel = 100, .isBought = false}, levels);
class RewardTrack : public Elements {
public:
    struct Column : Elements {
        EL(Label, levelText);
        EL(Image, bigImg);  // with its text
        RewardRow freeItem{*this, "freeItem"}, paidItem{*this, "paidItem"};
        EL(Box, lockObj);  // over the paid rewards that can't be had yet
    };
    RecyclingRows<Column> levels{*this, "levels", "Column"};
    EL(Slider, expBar);
    EL(Label, levelText);
    EL(Label, expText);
    EL(Button, allGetBtn);

    std::function<void(int level, bool isPaid)> onClaim;
    std::function<void(const TrackLevel& level, bool isPaid)> onRefused;  // tells why it can't be claimed
    std::function<void()> onClaimAll;

    struct Progress {
        int level = 0, exp = 0, expOfLevel = 1;
        bool isBought = false;
    };
    // The first call scrolls to the first level that can be claimed, or else to the one that has been
    // reached.
    void Show(const Progress& progress, std::vector<TrackLevel> newLevels);

private:
    void ShowColumn(Column& column, const TrackLevel& level);
    void ShowRewards(RewardRow& row, const TrackLevel& level, bool isPaid);

    std::vector<TrackLevel> track;
    bool isBought = false, hasGone = false;
};

// Adds up equal goods, so that each is listed once.
std::vector<Reward> SumOf(const std::vector<Reward>& rewards);

}  // namespace vobrk
