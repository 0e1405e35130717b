#include "game/protocol/messages/PlayerReturnMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_PlayerReturn, S2C_PlayerReturn, C2S_PlayerReturnDailySign,
                              S2C_PlayerReturnDailySign, C2S_PlayerReturnBattlePass,
                              S2C_PlayerReturnBattlePass, C2S_PlayerReturnTask, S2C_PlayerReturnTask,
                              C2S_PlayerReturnGiftPack, S2C_PlayerReturnGiftPack,
                              C2S_PlayerReturnBattlePassGain, S2C_PlayerReturnBattlePassGain>
    registered;

}  // namespace vobrk
