#pragma once
#include "game/protocol/Message.h"

// Amounts of currencies and materials, part of many other messages.
namespace vobrk {

#define MoneyData_FIELDS(FIELD)  \
    FIELD(int, diamond)          \
    FIELD(int, newYearMoney)     \
    FIELD(int, star)             \
    FIELD(int, dollMatchineCoin) \
    FIELD(int, crystal)
MESSAGE(MoneyData, 74)

// The ids 0 to 4 are the currencies in the order of MoneyData.
#define MaterialData_FIELDS(FIELD) FIELD(int, id) FIELD(int, num)
MESSAGE(MaterialData, 101)

}  // namespace vobrk
