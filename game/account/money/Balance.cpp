#include "game/account/money/Balance.h"

#include "engine/base/Text.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"

namespace vobrk {

Balance& Balance::operator=(int newAmount) {
    if (newAmount == amount) return *this;
    amount = newAmount;
    TellChange(static_cast<int>(type));
    return *this;
}

void Balance::TellChange(int moneyType) {
    Raise(Text("{0}_{1}", EventName::UserDataEvent::OnMoneyChange, moneyType));
}

}  // namespace vobrk
