#include "game/protocol/messages/SystemMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_SimpleProtocol, C2S_SimpleProtocol2, C2S_Statistic, S2C_Statistic,
                              C2S_TimeCheck, S2C_TimeCheck, C2S_UpdateConfig, S2C_UpdateConfig>
    registered;

}  // namespace vobrk
