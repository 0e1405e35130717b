#pragma once
#include "engine/base/EnumName.h"

namespace vobrk {

// Types of goods that have a table of their own. Accounts own them by their keys. Every other type of goods
// is the id of a material, and MoneyType names some of these.
enum class GoodsType {
    Card = 7,
    Character = 8,
    Skin = 9,
    Relic = 10,
    ShipEffect = 21,
    BirthEffect = 22,
    Head = 24,
    HeadFrame = 25,
    Pet = 28,
    Box = 30,  // panels show what it may contain
    TrailEffect = 33,
    Emoji = 34,
    Title = 41,
};

inline bool IsMaterial(int goodsType) { return EnumName(GoodsType{goodsType}).empty(); }

}  // namespace vobrk
