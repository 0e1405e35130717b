#pragma once
#include <string>
#include <vector>

#include "engine/base/Kept.h"

namespace vobrk {

struct CardRewardConfigRow;

// In an echo dream, which is played alone, each level begins with up to three packs, and the one that the
// player takes drops around them.
class EchoDreamReward {
public:
    std::vector<const CardRewardConfigRow*> echoDreamRewards;  // offered here
    bool echoDreamRewardSelected = false;

    void EchoDreamInit();  // does nothing in other modes
    void EchoDreamPlayerSetRewardIndex(const std::string& data);
    void EchoDreamDropReward(const CardRewardConfigRow& rewardRow);
};

inline Kept<EchoDreamReward> echoDreamReward{Lifetime::Scene};

}  // namespace vobrk
