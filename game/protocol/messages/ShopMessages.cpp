#include "game/protocol/messages/ShopMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<ShopData, C2S_ShopList, S2C_ShopList, C2S_ShopBuy, S2C_ShopBuy, C2S_RefreshShop,
                              S2C_RefreshShop, C2S_Exchange, S2C_Exchange, C2S_ActivityExchange,
                              S2C_ActivityExchange, C2S_OpenExchangeView, S2C_OpenExchangeView,
                              S2C_LimitedInfoData, RePlacedConfigData, C2S_Replacement,
                              C2S_ExplicitItemExchange, S2C_ExplicitItemExchange, C2S_GiftVouchersExchange,
                              S2C_RefreshLimitedInfoData, C2S_RequestLimitedInfoData>
    registered;

}  // namespace vobrk
