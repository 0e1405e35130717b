#pragma once
#include "game/config/GameType.h"
#include "game/run/RoomState.h"

namespace vobrk {

// The key of the row of ReviveConfig with this run's prices for revivals.
inline int ReviveOffer(const RoomState& run) {
    return run.gameType + (run.gameType == GameType::LongMap ? 10 * run.difficulty : 0);
}

}  // namespace vobrk
