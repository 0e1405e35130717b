#pragma once
#include <optional>
#include <string>

#include "game/config/tables/RewardBoxes.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace UIUtils {

// The name and the kind of a thing from a box that opens with an animation. `diamonNum` is the amount; -1
// takes it from the row, which also has its own numbers for the kinds.
std::string GetOpenTreasureItemName(const OpenTreasureItemConfigRow& row, std::string& typeName,
                                    int diamonNum = -1);

// The thing as a good. Empty for features and types of cards, which aren't goods.
std::optional<Goods> FindOpenTreasureGoods(const OpenTreasureItemConfigRow& row);

}  // namespace UIUtils

}  // namespace vobrk
