#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/base/Kept.h"

namespace vobrk {

// In the town, where a player is alone: how many forged potions they take along already. None when this isn't
// one of theirs.
inline Kept<std::function<std::optional<int>(const std::string& bottle)>> forgingBottleNum{Lifetime::Process};

}  // namespace vobrk
