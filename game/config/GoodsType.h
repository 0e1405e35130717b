#pragma once
#include "engine/base/EnumName.h"

namespace vobrk {

// Goods with tables of their own, in which the names are keys that accounts own. Every other type of goods is
// the id of a material; MoneyType names some.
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
    Box = 30,  // shown for what it may hold
    TrailEffect = 33,
    Emoji = 34,
    Title = 41,
};

inline bool IsMaterial(int goodsType) { return EnumName(GoodsType{goodsType}).empty(); }

}  // namespace vobrk
