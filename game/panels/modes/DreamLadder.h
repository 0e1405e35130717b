#pragma once
#include <algorithm>

#include "game/config/tables/EchoDream.h"
#include "game/panels/kit/RewardRow.h"
#include "game/protocol/messages/SideBattleMessages.h"

namespace vobrk {

// How far an account has come in the echo dream, as the service tells it.
struct DreamLadder {
    int layer = 1;           // the current one
    std::vector<int> ready;  // the layers whose rewards can be claimed, from the lowest on
    int ticketsLeft = 0;     // how many can be bought today

    DreamLadder() = default;
    explicit DreamLadder(const S2C_EchoDream& told)
        : layer(std::clamp(told.curLayer, 1, std::max(Layers(), 1))),
          ready(told.rewardType),
          ticketsLeft(told.ticketBuyNum) {}

    // The last row is the end of the ladder.
    static int Layers() { return static_cast<int>(EchoDreamNodeConfig::Instance->rowList().size()); }
    bool HasReward() const { return layer > 1 && !ready.empty(); }

    RewardState StateOf(int other) const {
        if (other < (ready.empty() ? layer : ready.front())) return RewardState::Taken;
        return !ready.empty() && other <= ready.back() ? RewardState::Ready : RewardState::Short;
    }
};

}  // namespace vobrk
