#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// Shops, exchanges and limited-time items.
namespace vobrk {

#define ShopData_FIELDS(FIELD) \
    FIELD(int, type)           \
    FIELD(String, config)      \
    FIELD(int, num)            \
    FIELD(int, costType)       \
    FIELD(int, costNum)        \
    FIELD(int, id)             \
    FIELD(int, canBuyCount)
MESSAGE(ShopData, 118)

#define C2S_ShopList_FIELDS(FIELD) FIELD(String, uid) FIELD(String, outsideShopConfig)
MESSAGE(C2S_ShopList, 124)

#define S2C_ShopList_FIELDS(FIELD)   \
    FIELD(int16_t, rtCode)           \
    FIELD(String, outsideShopConfig) \
    FIELD(int, refreshTimeNumLeft)   \
    FIELD(int64_t, curServerTime)    \
    FIELD(int64_t, nextRefreshTime)  \
    FIELD(std::vector<ShopData>, shopDataArray)
MESSAGE(S2C_ShopList, 125)

#define C2S_ShopBuy_FIELDS(FIELD)    \
    FIELD(String, uid)               \
    FIELD(String, outsideShopConfig) \
    FIELD(int, index)                \
    FIELD(int64_t, curServerTime)
MESSAGE(C2S_ShopBuy, 126)

#define S2C_ShopBuy_FIELDS(FIELD)    \
    FIELD(int16_t, rtCode)           \
    FIELD(String, outsideShopConfig) \
    FIELD(int, index)                \
    FIELD(Ints, type)                \
    FIELD(Strings, config)           \
    FIELD(Ints, Num)                 \
    FIELD(ShopData, shopData)
MESSAGE(S2C_ShopBuy, 127)

#define C2S_RefreshShop_FIELDS(FIELD) \
    FIELD(String, uid)                \
    FIELD(String, outsideShopConfig)  \
    FIELD(int64_t, curServerTime)
MESSAGE(C2S_RefreshShop, 128)

#define S2C_RefreshShop_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)            \
    FIELD(String, outsideShopConfig)  \
    FIELD(int, refreshTimeNumLeft)    \
    FIELD(std::vector<ShopData>, shopDataArray)
MESSAGE(S2C_RefreshShop, 129)

#define C2S_Exchange_FIELDS(FIELD) FIELD(String, uid) FIELD(String, ExchangeCode)
MESSAGE(C2S_Exchange, 178)

#define S2C_Exchange_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(bool, IsExchange) FIELD(String, ExchangeCode)
MESSAGE(S2C_Exchange, 179)

#define C2S_ActivityExchange_FIELDS(FIELD) \
    FIELD(String, uid)                     \
    FIELD(int, taskId)                     \
    FIELD(int, exchangeIndex)              \
    FIELD(int, exchangeNum)
MESSAGE(C2S_ActivityExchange, 193)

#define S2C_ActivityExchange_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                 \
    FIELD(Ints, remainNum)                 \
    FIELD(Ints, typeArray)                 \
    FIELD(Strings, configArray)            \
    FIELD(Ints, numArray)
MESSAGE(S2C_ActivityExchange, 194)

#define C2S_OpenExchangeView_FIELDS(FIELD) FIELD(String, uid) FIELD(int, taskId)
MESSAGE(C2S_OpenExchangeView, 195)

#define S2C_OpenExchangeView_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(Ints, remainNum)
MESSAGE(S2C_OpenExchangeView, 196)

#define S2C_LimitedInfoData_FIELDS(FIELD) FIELD(int, type) FIELD(String, id) FIELD(int64_t, limitedTime)
MESSAGE(S2C_LimitedInfoData, 271)

#define RePlacedConfigData_FIELDS(FIELD) FIELD(String, ID) FIELD(int64_t, replacedTime)
MESSAGE(RePlacedConfigData, 295)

#define C2S_Replacement_FIELDS(FIELD) \
    FIELD(String, uid)                \
    FIELD(int, type)                  \
    FIELD(int, num)                   \
    FIELD(String, config)             \
    FIELD(int, boxID)
MESSAGE(C2S_Replacement, 312)

#define C2S_ExplicitItemExchange_FIELDS(FIELD) \
    FIELD(String, uid)                         \
    FIELD(int, type)                           \
    FIELD(String, config)                      \
    FIELD(int, num)
MESSAGE(C2S_ExplicitItemExchange, 337)

#define S2C_ExplicitItemExchange_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(S2C_OpenBox, itemData)
MESSAGE(S2C_ExplicitItemExchange, 338)

#define C2S_GiftVouchersExchange_FIELDS(FIELD) FIELD(String, uid) FIELD(int, id) FIELD(int, num)
MESSAGE(C2S_GiftVouchersExchange, 339)

#define S2C_RefreshLimitedInfoData_FIELDS(FIELD) FIELD(std::vector<S2C_LimitedInfoData>, limitedInfoData)
MESSAGE(S2C_RefreshLimitedInfoData, 349)

#define C2S_RequestLimitedInfoData_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_RequestLimitedInfoData, 363)

}  // namespace vobrk
