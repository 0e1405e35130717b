#include "game/protocol/messages/RechargeMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<
    C2S_MonthCardView, S2C_MonthCardView, C2S_MonthCardGain, C2S_FirstRechargeInfoData,
    S2C_FirstRechargeInfoData, C2S_FirstRechargeGetReward, S2C_FirstRechargeGetReward, C2S_FundGift,
    S2C_FundGiftInfo, S2C_FundGift, C2S_FundGiftLevelReward, C2S_FirstRechargeGetCumulativeInfo,
    C2S_FirstRechargeGetCumulativeReward, S2C_FirstRechargeGetCumulativeInfo>
    registered;

}  // namespace vobrk
