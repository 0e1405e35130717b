#include "game/account/money/Balance.h"

#include "engine/base/Text.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"

namespace vobrk {

Balance& Balance::operator=(int newAmount) {
    if (newAmount == amount) return *this;
    amount = newAmount;
    TellChange(static_cast<int>(type));
    return *this;
}

void Balance::TellChange(int moneyType) {
    EventDispatcher::Instance().Dispatcher(
        Text("{0}_{1}", EventName::UserDataEvent::OnMoneyChange, moneyType));
}

}  // namespace vobrk
