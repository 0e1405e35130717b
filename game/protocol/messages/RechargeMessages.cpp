#include "game/protocol/messages/RechargeMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_MonthCardView)
MESSAGE_BODY(S2C_MonthCardView)
MESSAGE_BODY(C2S_MonthCardGain)
MESSAGE_BODY(C2S_FirstRechargeInfoData)
MESSAGE_BODY(S2C_FirstRechargeInfoData)
MESSAGE_BODY(C2S_FirstRechargeGetReward)
MESSAGE_BODY(S2C_FirstRechargeGetReward)
MESSAGE_BODY(C2S_FundGift)
MESSAGE_BODY(S2C_FundGiftInfo)
MESSAGE_BODY(S2C_FundGift)
MESSAGE_BODY(C2S_FundGiftLevelReward)
MESSAGE_BODY(C2S_FirstRechargeGetCumulativeInfo)
MESSAGE_BODY(C2S_FirstRechargeGetCumulativeReward)
MESSAGE_BODY(S2C_FirstRechargeGetCumulativeInfo)

}  // namespace vobrk
