#pragma once
#include <functional>
#include <string>
#include <vector>

#include "game/level/flow/RewardChoice.h"

namespace vobrk {

struct NewCardPackageConfigRow;

// Choices in the middle of a level: each reward potion that a player picks up is worth one. They come one
// after the other, and lean towards cards that go with those the player holds. The lists are those of
// rewardChoice.
class DreamRewards {
public:
    OrderedMap<int, int> DreamholderSelectCardRewardDic;       // by the player's index; -1: nothing
    OrderedMap<int, std::vector<std::string>> DreamBottleDic;  // keys of choices still to come

    void AddReward(PropertyHolder& holder, const std::string& key);  // at once, or when its turn comes
    // `str`: a key of CardRewardRandomConfig. `isReset`: another one in place of the last.
    void DreamShowRewardNotification(const std::string& str, PropertyHolder& holder, bool isReset);
    void DreamPlayerSetRewardIndex(PropertyHolder& holder, int index, int weaponIndex, int skillHolderIndex,
                                   bool IsChangeToNextScene);
    void RemoveHolderIndex(PropertyHolder& holder);  // before each pick: the next choice takes one again

    // A card more for the player's deck of this run; `max`: at its highest level, else at the player's own.
    void DreamDramaOrIDBCardPackage(PropertyHolder& holder, const NewCardPackageConfigRow& cardPackage,
                                    bool max);

    // The local player's own level of a card, as the account has it: "C1". Without it cards are at level 0.
    static inline Kept<std::function<std::string(const std::string& id)>> cardIdWithLevel{Lifetime::Process};
};

inline Kept<DreamRewards> dreamRewards{Lifetime::Scene};

}  // namespace vobrk
