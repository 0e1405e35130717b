#include "game/protocol/messages/SideBattleMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_IDBRankInfo)
MESSAGE_BODY(S2C_IDBRankInfo)
MESSAGE_BODY(C2S_IDBBoxState)
MESSAGE_BODY(S2C_IDBBoxState)
MESSAGE_BODY(C2S_IDBOpenBox)
MESSAGE_BODY(S2C_IDBOpenBox)
MESSAGE_BODY(C2S_EchoDream)
MESSAGE_BODY(S2C_EchoDream)
MESSAGE_BODY(C2S_EchoDreamLevelReward)
MESSAGE_BODY(C2S_EchoDreamTicketBuy)
MESSAGE_BODY(C2S_EchoDreamRank)
MESSAGE_BODY(S2C_EchoDreamRank)
MESSAGE_BODY(C2S_EchoDreamThumbsUp)
MESSAGE_BODY(C2S_SZBattleChooseSide)
MESSAGE_BODY(S2C_SZBattleChooseSide)
MESSAGE_BODY(C2S_SZBattleSubmit)
MESSAGE_BODY(S2C_SZBattleSubmit)
MESSAGE_BODY(C2S_SZBattleRank)
MESSAGE_BODY(S2C_SZBattleRank)

}  // namespace vobrk
