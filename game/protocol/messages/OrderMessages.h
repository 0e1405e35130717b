#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// Orders, payments and gift packs.
namespace vobrk {

#define C2S_PlaceAnOrder_FIELDS(FIELD) FIELD(String, uid) FIELD(int, gifpackID) FIELD(int, gifpackNum)
MESSAGE(C2S_PlaceAnOrder, 167)

#define S2C_PlaceAnOrder_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, orderNumber)
MESSAGE(S2C_PlaceAnOrder, 168)

#define C2S_PaymentSuccessful_FIELDS(FIELD) FIELD(String, uid) FIELD(String, orderNumber) FIELD(int, type)
MESSAGE(C2S_PaymentSuccessful, 169)

#define S2C_GiftPackData_FIELDS(FIELD) \
    FIELD(int, gifpackID)              \
    FIELD(int, totalbuyNum)            \
    FIELD(int, lavebuyNum)             \
    FIELD(int64_t, LaveTime)           \
    FIELD(int, ColumnType)             \
    FIELD(int, GiftPackIndex)          \
    FIELD(int, GiftPackType)           \
    FIELD(int, GiftPackUIType)
MESSAGE(S2C_GiftPackData, 177)

#define S2C_PaymentSuccessful_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                  \
    FIELD(Ints, typeArray)                  \
    FIELD(Strings, configArray)             \
    FIELD(Ints, numArray)                   \
    FIELD(std::vector<S2C_GiftPackData>, giftpackArray)
MESSAGE(S2C_PaymentSuccessful, 170)

#define C2S_RefreshGiftPack_FIELDS(FIELD) FIELD(String, uid) FIELD(int, giftpackIndex)
MESSAGE(C2S_RefreshGiftPack, 235)

#define S2C_GiftRefreshView_FIELDS(FIELD) \
    FIELD(String, giftpackIndex)          \
    FIELD(int, refreshNum)                \
    FIELD(int, refreshType)               \
    FIELD(int, refreshExpendNum)          \
    FIELD(S2C_GiftPackData, giftpack)
MESSAGE(S2C_GiftRefreshView, 238)

#define S2C_RefreshGiftPack_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                \
    FIELD(String, dgMessage)              \
    FIELD(std::vector<S2C_GiftRefreshView>, giftpackRefreshArray)
MESSAGE(S2C_RefreshGiftPack, 236)

#define C2S_GetGiftPackForFree_FIELDS(FIELD) FIELD(String, uid) FIELD(int, giftpackID) FIELD(int, freeType)
MESSAGE(C2S_GetGiftPackForFree, 237)

#define S2C_BuyGiftInfo_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)            \
    FIELD(Ints, giftIdArray)          \
    FIELD(Ints, numArray)             \
    FIELD(Ints, remainNumArray)       \
    FIELD(int, summonNum)             \
    FIELD(int, isGet)
MESSAGE(S2C_BuyGiftInfo, 296)

#define C2S_GetRebateReward_FIELDS(FIELD) FIELD(String, uid) FIELD(int, boxId) FIELD(int, type)
MESSAGE(C2S_GetRebateReward, 297)

#define S2C_GetRebateReward_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                \
    FIELD(int, type)                      \
    FIELD(S2C_OpenBox, itemData)          \
    FIELD(S2C_BuyGiftInfo, buyGiftInfoData)
MESSAGE(S2C_GetRebateReward, 298)

#define C2S_RecommendGift_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_RecommendGift, 353)

#define CommonStatesData_FIELDS(FIELD) FIELD(Ints, states)
MESSAGE(CommonStatesData, 466)

#define S2C_RecommendGift_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)              \
    FIELD(Ints, pages)                  \
    FIELD(Longs, liveTime)              \
    FIELD(Ints, paidIndex)              \
    FIELD(std::vector<CommonStatesData>, freeGiftStatesArray)
MESSAGE(S2C_RecommendGift, 354)

#define C2S_RecommendGiftFree_FIELDS(FIELD) FIELD(String, uid) FIELD(int, page)
MESSAGE(C2S_RecommendGiftFree, 355)

#define C2S_GetChainGiftPackRewardForFree_FIELDS(FIELD) FIELD(String, uid) FIELD(int, giftPackId)
MESSAGE(C2S_GetChainGiftPackRewardForFree, 467)

}  // namespace vobrk
