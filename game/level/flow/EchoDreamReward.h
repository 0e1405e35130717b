#pragma once
#include <string>
#include <vector>

#include "engine/base/Kept.h"

namespace vobrk {

class PropertyHolder;
struct CardRewardConfigRow;

// In an echo dream, which is played alone, each level begins with a choice of up to three packs. The player
// gets things that are drawn from the chosen one. Weapons fall beside the player.
class EchoDreamReward {
public:
    std::vector<const CardRewardConfigRow*> echoDreamRewards;  // offered here
    bool echoDreamRewardSelected = false;

    void EchoDreamInit();  // when the level begins; does nothing in other modes
    void EchoDreamPlayerSetRewardIndex(PropertyHolder& holder, int index);

private:
    void EchoDreamDropReward(PropertyHolder& holder, const CardRewardConfigRow& rewardRow);
};

inline Kept<EchoDreamReward> echoDreamReward{Lifetime::Scene};

}  // namespace vobrk
