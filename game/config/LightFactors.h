#pragma once
#include "game/config/GameType.h"

namespace vobrk {

// Whether light factors act in a run. The tables know how foes grow with them only there.
constexpr bool HasLightFactors(int gameType, int difficulty) {
    return gameType == GameType::LongMap && difficulty > 0;
}

}  // namespace vobrk
