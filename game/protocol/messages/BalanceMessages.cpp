#include "game/protocol/messages/BalanceMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(MoneyData)
MESSAGE_BODY(MaterialData)

}  // namespace vobrk
