#pragma once
#include "game/protocol/Message.h"

// Amounts of currencies and materials, part of many other messages.
namespace vobrk {

MESSAGE(MoneyData, 74, {
    int diamond;
    int newYearMoney;  // summon stones
    int star, dollMatchineCoin, crystal;
});

MESSAGE(MaterialData, 101, {
    int id;   // a key of MaterialConfig; 0 to 4 are the currencies in the order of MoneyData
    int num;  // had, gained or spent, as the message has it
});

}  // namespace vobrk
