#include "game/protocol/messages/PlayerReturnMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_PlayerReturn)
MESSAGE_BODY(S2C_PlayerReturn)
MESSAGE_BODY(C2S_PlayerReturnDailySign)
MESSAGE_BODY(S2C_PlayerReturnDailySign)
MESSAGE_BODY(C2S_PlayerReturnBattlePass)
MESSAGE_BODY(S2C_PlayerReturnBattlePass)
MESSAGE_BODY(C2S_PlayerReturnTask)
MESSAGE_BODY(S2C_PlayerReturnTask)
MESSAGE_BODY(C2S_PlayerReturnGiftPack)
MESSAGE_BODY(S2C_PlayerReturnGiftPack)
MESSAGE_BODY(C2S_PlayerReturnBattlePassGain)
MESSAGE_BODY(S2C_PlayerReturnBattlePassGain)

}  // namespace vobrk
