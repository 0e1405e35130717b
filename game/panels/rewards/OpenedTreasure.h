#pragma once
#include <string>

#include "game/config/tables/RewardBoxes.h"

namespace vobrk {

namespace UIUtils {

// What a box that opens with an animation announces, and what kind of thing that is. Its rows number the
// kinds in their own way. `diamonNum` is how many; -1: as the row says.
std::string GetOpenTreasureItemName(const OpenTreasureItemConfigRow& row, std::string& typeName,
                                    int diamonNum = -1);

}  // namespace UIUtils

}  // namespace vobrk
