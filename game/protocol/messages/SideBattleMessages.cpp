#include "game/protocol/messages/SideBattleMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<
    C2S_IDBRankInfo, S2C_IDBRankInfo, C2S_IDBBoxState, S2C_IDBBoxState, C2S_IDBOpenBox, S2C_IDBOpenBox,
    C2S_EchoDream, S2C_EchoDream, C2S_EchoDreamLevelReward, C2S_EchoDreamTicketBuy, C2S_EchoDreamRank,
    S2C_EchoDreamRank, C2S_EchoDreamThumbsUp, C2S_SZBattleChooseSide, S2C_SZBattleChooseSide,
    C2S_SZBattleSubmit, S2C_SZBattleSubmit, C2S_SZBattleRank, S2C_SZBattleRank>
    registered;

}  // namespace vobrk
