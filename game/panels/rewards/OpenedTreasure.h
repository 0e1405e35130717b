#pragma once
#include <optional>
#include <string>

#include "game/config/tables/RewardBoxes.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace UIUtils {

// What a box that opens with an animation announces, and what kind of thing that is. Its rows number the
// kinds in their own way. `diamonNum` is how many; -1: as the row says.
std::string GetOpenTreasureItemName(const OpenTreasureItemConfigRow& row, std::string& typeName,
                                    int diamonNum = -1);

// What it is as a good. None for features and schools of cards, which nobody owns.
std::optional<Goods> FindOpenTreasureGoods(const OpenTreasureItemConfigRow& row);

}  // namespace UIUtils

}  // namespace vobrk
