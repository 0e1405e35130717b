#include "game/protocol/messages/SettlementMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_Count)
MESSAGE_BODY(C2S_ResendCount)
MESSAGE_BODY(S2C_CountConfirm)
MESSAGE_BODY(ProcessData)
MESSAGE_BODY(C2S_ResendConfirm)

}  // namespace vobrk
