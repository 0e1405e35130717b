#include "game/protocol/messages/SeasonMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_SeasonBattlePass)
MESSAGE_BODY(S2C_SeasonBattlePass)
MESSAGE_BODY(C2S_SeasonBattlePassGain)
MESSAGE_BODY(S2C_SeasonBattlePassGain)
MESSAGE_BODY(S2C_SeasonAdventureTask)
MESSAGE_BODY(S2C_SeasonPrivilegeReward)
MESSAGE_BODY(S2C_SeasonAdventureInfo)
MESSAGE_BODY(C2S_SeasonAdventureTask)
MESSAGE_BODY(C2S_SeasonBattlePassGainOverflow)
MESSAGE_BODY(C2S_SeasonBattlePassBuyLevel)
MESSAGE_BODY(C2S_SeasonPrivilegeReward)

}  // namespace vobrk
