#pragma once
#include <string>
#include <vector>

#include "engine/base/FP.h"
#include "engine/base/Kept.h"
#include "engine/base/OrderedMap.h"
#include "game/level/flow/TriggerManager.h"

namespace vobrk {

struct CardRewardConfigRow;
struct CardRewardRandomConfigRow;

// One of the rewards that a player may choose from.
struct SelectRewardItemData {
    int type = 0;                // an ItemType
    std::string config;          // the key of its row
    int canSeeType = 0;          // 0 shown, 1 the type only, otherwise hidden
    bool isCardPackage = false;  // from the deck or the run's packages; not offered again once taken
};
using RewardList = std::vector<SelectRewardItemData>;

// When players leave a level and the run goes on, each may take one reward along. All clients draw the same
// lists. A player's choice comes by input, and the run moves on when everybody has chosen. For players who
// are away, played by the AI or too slow, the game chooses.
class RewardChoice {
public:
    static constexpr FP CardRewardCountTime = 15;

    OrderedMap<int, RewardList> holderRewardDic;              // by the player's index
    OrderedMap<int, int> holderSelectCardRewardDic;           // the place of what they took; -1: nothing
    const CardRewardConfigRow* localCardRewardRow = nullptr;  // for the panel
    OrderedMap<int, FP> endTimes;                             // of each choice, with two players or more

    // Returns false if this way out of the level has no rewards.
    bool ShowRewardNotification(ChangeSceneType changeSceneType);
    bool IsChoosing(int holderIndex) const {
        return isOpen && !holderSelectCardRewardDic.contains(holderIndex);
    }
    bool IsAnybodyChoosing() const;
    // Works once for each player and level, while the choice is open. `weaponIndex` says where a weapon goes:
    // 0 is the hand, higher numbers are the spare weapons.
    void PlayerSetRewardIndex(PropertyHolder& holder, int index, int weaponIndex);

    static bool IsPlayedByAI(const PropertyHolder& holder);

    // The reward that the player took, or null.
    const SelectRewardItemData* Taken(int holderIndex) const;

private:
    static std::string RewardKey(ChangeSceneType changeSceneType);
    void DrawLists(const CardRewardRandomConfigRow& row);
    void AutoPick(PropertyHolder& holder);
    void PickForLate();  // repeats itself until all have chosen
    void SetTaken(int holderIndex, int index);

    bool isOpen = false;
};

inline Kept<RewardChoice> rewardChoice{Lifetime::Scene};

}  // namespace vobrk
