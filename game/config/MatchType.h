#pragma once
#include <cstdint>
#include <string_view>

#include "game/config/GameType.h"

namespace vobrk {

// The service brings only rooms together that have the same number.
inline int MatchType(int gameType, int difficulty, std::string_view gameConfig) {
    if (gameType == GameType::IDB) return gameType;
    if (gameType != GameType::SZBattle)  // a room may claim any numbers, so this mustn't overflow
        return static_cast<int>(static_cast<uint32_t>(gameType) + 100 * static_cast<uint32_t>(difficulty));
    const char side = gameConfig.empty() ? '0' : gameConfig.back();
    return 700 + (side >= '0' && side <= '9' ? side - '0' : 0);
}

}  // namespace vobrk
