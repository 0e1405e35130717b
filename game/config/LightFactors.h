#pragma once
#include "game/config/GameType.h"

namespace vobrk {

// Whether light factors have an effect in a run. Only for these runs do the tables say how foes grow with
// them.
constexpr bool HasLightFactors(int gameType, int difficulty) {
    return gameType == GameType::LongMap && difficulty > 0;
}

}  // namespace vobrk
