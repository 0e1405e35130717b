#pragma once
#include <vector>

#include "game/config/tables/RewardBoxes.h"

namespace vobrk::UIUtils {

// What nobody has seen when its scene ended: it comes up in the town.
void KeepForTown(const std::vector<OpenTreasureItemConfigRow>& rows);

}  // namespace vobrk::UIUtils
