#include "game/protocol/messages/OrderMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<
    C2S_PlaceAnOrder, S2C_PlaceAnOrder, C2S_PaymentSuccessful, S2C_GiftPackData, S2C_PaymentSuccessful,
    C2S_RefreshGiftPack, S2C_GiftRefreshView, S2C_RefreshGiftPack, C2S_GetGiftPackForFree, S2C_BuyGiftInfo,
    C2S_GetRebateReward, S2C_GetRebateReward, C2S_RecommendGift, S2C_RecommendGift, C2S_RecommendGiftFree>
    registered;
static const MessageClass::Of<CommonStatesData, C2S_GetChainGiftPackRewardForFree> neverArrive(false);

}  // namespace vobrk
