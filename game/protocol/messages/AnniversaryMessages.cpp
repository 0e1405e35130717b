#include "game/protocol/messages/AnniversaryMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<
    S2C_MemoirsInfoData, C2S_AnniversarySign, S2C_AnniversarySign, C2S_AnniversaryCakeInfoData,
    S2C_AnniversaryCakeInfoData, C2S_GetAnniversaryLotteryReward, S2C_GetAnniversaryLotteryReward,
    C2S_AnniversaryExchangeReward, S2C_AnniversaryExchangeReward, C2S_OpenAnniversaryRewardView,
    S2C_OpenAnniversaryRewardView, S2C_AnniversaryInfoData, C2S_MemoirsShareReward, S2C_MemoirsShareReward,
    C2S_AnniversaryHitDragon, S2C_AnniversaryHitDragon>
    registered;

}  // namespace vobrk
