#include "game/protocol/messages/OrderMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_PlaceAnOrder)
MESSAGE_BODY(S2C_PlaceAnOrder)
MESSAGE_BODY(C2S_PaymentSuccessful)
MESSAGE_BODY(S2C_GiftPackData)
MESSAGE_BODY(S2C_PaymentSuccessful)
MESSAGE_BODY(C2S_RefreshGiftPack)
MESSAGE_BODY(S2C_GiftRefreshView)
MESSAGE_BODY(S2C_RefreshGiftPack)
MESSAGE_BODY(C2S_GetGiftPackForFree)
MESSAGE_BODY(S2C_BuyGiftInfo)
MESSAGE_BODY(C2S_GetRebateReward)
MESSAGE_BODY(S2C_GetRebateReward)
MESSAGE_BODY(C2S_RecommendGift)
UNREGISTERED_MESSAGE(CommonStatesData)
MESSAGE_BODY(S2C_RecommendGift)
MESSAGE_BODY(C2S_RecommendGiftFree)
UNREGISTERED_MESSAGE(C2S_GetChainGiftPackRewardForFree)

}  // namespace vobrk
