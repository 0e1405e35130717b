#include "game/protocol/messages/BalanceMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<MoneyData, MaterialData> registered;

}  // namespace vobrk
