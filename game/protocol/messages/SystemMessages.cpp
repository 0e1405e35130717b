#include "game/protocol/messages/SystemMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_SimpleProtocol)
MESSAGE_BODY(C2S_SimpleProtocol2)
MESSAGE_BODY(C2S_Statistic)
MESSAGE_BODY(S2C_Statistic)
MESSAGE_BODY(C2S_TimeCheck)
MESSAGE_BODY(S2C_TimeCheck)
MESSAGE_BODY(C2S_UpdateConfig)
MESSAGE_BODY(S2C_UpdateConfig)

}  // namespace vobrk
