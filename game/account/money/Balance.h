#pragma once
#include "game/config/MoneyType.h"

namespace vobrk {

// An amount that tells the panels when it changes.
class Balance {
public:
    explicit Balance(MoneyType type) : type(type) {}
    Balance(const Balance&) = delete;

    operator int() const { return amount; }
    Balance& operator=(int newAmount);
    Balance& operator=(const Balance& other) { return *this = other.amount; }

    // Raises the event of a currency or material.
    static void TellChange(int moneyType);

private:
    MoneyType type;
    int amount = 0;
};

}  // namespace vobrk
