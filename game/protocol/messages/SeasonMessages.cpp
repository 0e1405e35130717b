#include "game/protocol/messages/SeasonMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<
    C2S_SeasonBattlePass, S2C_SeasonBattlePass, C2S_SeasonBattlePassGain, S2C_SeasonBattlePassGain,
    S2C_SeasonAdventureTask, S2C_SeasonPrivilegeReward, S2C_SeasonAdventureInfo, C2S_SeasonAdventureTask,
    C2S_SeasonBattlePassGainOverflow, C2S_SeasonBattlePassBuyLevel, C2S_SeasonPrivilegeReward>
    registered;

}  // namespace vobrk
