#pragma once
#include <vector>

#include "game/config/tables/RewardBoxes.h"

namespace vobrk::UIUtils {

// Keeps rewards that the player hadn't seen when the scene ended. The town shows them.
void KeepForTown(const std::vector<OpenTreasureItemConfigRow>& rows);

}  // namespace vobrk::UIUtils
