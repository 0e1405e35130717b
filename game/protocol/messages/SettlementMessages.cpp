#include "game/protocol/messages/SettlementMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_Count, C2S_ResendCount, S2C_CountConfirm, ProcessData, C2S_ResendConfirm>
    registered;

}  // namespace vobrk
