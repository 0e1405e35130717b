#include "game/protocol/messages/ShopMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(ShopData)
MESSAGE_BODY(C2S_ShopList)
MESSAGE_BODY(S2C_ShopList)
MESSAGE_BODY(C2S_ShopBuy)
MESSAGE_BODY(S2C_ShopBuy)
MESSAGE_BODY(C2S_RefreshShop)
MESSAGE_BODY(S2C_RefreshShop)
MESSAGE_BODY(C2S_Exchange)
MESSAGE_BODY(S2C_Exchange)
MESSAGE_BODY(C2S_ActivityExchange)
MESSAGE_BODY(S2C_ActivityExchange)
MESSAGE_BODY(C2S_OpenExchangeView)
MESSAGE_BODY(S2C_OpenExchangeView)
MESSAGE_BODY(S2C_LimitedInfoData)
MESSAGE_BODY(RePlacedConfigData)
MESSAGE_BODY(C2S_Replacement)
MESSAGE_BODY(C2S_ExplicitItemExchange)
MESSAGE_BODY(S2C_ExplicitItemExchange)
MESSAGE_BODY(C2S_GiftVouchersExchange)
MESSAGE_BODY(S2C_RefreshLimitedInfoData)
MESSAGE_BODY(C2S_RequestLimitedInfoData)

}  // namespace vobrk
