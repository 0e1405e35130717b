#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/base/Kept.h"

namespace vobrk {

// How many forged potions the player takes along already, or nothing if this isn't a forged potion. Asked
// only in the town, where a player is alone.
inline Kept<std::function<std::optional<int>(const std::string& bottle)>> forgingBottleNum{Lifetime::Process};

}  // namespace vobrk
