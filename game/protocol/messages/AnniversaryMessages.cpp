#include "game/protocol/messages/AnniversaryMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(S2C_MemoirsInfoData)
MESSAGE_BODY(C2S_AnniversarySign)
MESSAGE_BODY(S2C_AnniversarySign)
MESSAGE_BODY(C2S_AnniversaryCakeInfoData)
MESSAGE_BODY(S2C_AnniversaryCakeInfoData)
MESSAGE_BODY(C2S_GetAnniversaryLotteryReward)
MESSAGE_BODY(S2C_GetAnniversaryLotteryReward)
MESSAGE_BODY(C2S_AnniversaryExchangeReward)
MESSAGE_BODY(S2C_AnniversaryExchangeReward)
MESSAGE_BODY(C2S_OpenAnniversaryRewardView)
MESSAGE_BODY(S2C_OpenAnniversaryRewardView)
MESSAGE_BODY(S2C_AnniversaryInfoData)
MESSAGE_BODY(C2S_MemoirsShareReward)
MESSAGE_BODY(S2C_MemoirsShareReward)
MESSAGE_BODY(C2S_AnniversaryHitDragon)
MESSAGE_BODY(S2C_AnniversaryHitDragon)

}  // namespace vobrk
