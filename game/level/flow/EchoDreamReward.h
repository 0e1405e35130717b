#pragma once
#include <string>
#include <vector>

#include "engine/base/Kept.h"

namespace vobrk {

class PropertyHolder;
struct CardRewardConfigRow;

// In an echo dream, which is played alone, each level begins with up to three packs, and the one that the
// player takes drops around them.
class EchoDreamReward {
public:
    std::vector<const CardRewardConfigRow*> echoDreamRewards;  // offered here
    bool echoDreamRewardSelected = false;

    void EchoDreamInit();  // with the level; does nothing in other modes
    void EchoDreamPlayerSetRewardIndex(PropertyHolder& holder, int index);

private:
    void EchoDreamDropReward(PropertyHolder& holder, const CardRewardConfigRow& rewardRow);
};

inline Kept<EchoDreamReward> echoDreamReward{Lifetime::Scene};

}  // namespace vobrk
