#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// First recharge, funds and month card.
namespace vobrk {

#define C2S_MonthCardView_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_MonthCardView, 212)

#define S2C_MonthCardView_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)              \
    FIELD(int, boxState)                \
    FIELD(int, day)                     \
    FIELD(Ints, buyNum)
MESSAGE(S2C_MonthCardView, 213)

#define C2S_MonthCardGain_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_MonthCardGain, 214)

#define C2S_FirstRechargeInfoData_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_FirstRechargeInfoData, 290)

#define S2C_FirstRechargeInfoData_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                      \
    FIELD(Ints, getType)                        \
    FIELD(int, day)                             \
    FIELD(int, curHasBuy)
MESSAGE(S2C_FirstRechargeInfoData, 291)

#define C2S_FirstRechargeGetReward_FIELDS(FIELD) FIELD(String, uid) FIELD(int, boxId)
MESSAGE(C2S_FirstRechargeGetReward, 292)

#define S2C_FirstRechargeGetReward_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                       \
    FIELD(Ints, getType)                         \
    FIELD(int, day)                              \
    FIELD(int, curHasBuy)                        \
    FIELD(S2C_OpenBox, itemData)
MESSAGE(S2C_FirstRechargeGetReward, 293)

#define C2S_FundGift_FIELDS(FIELD) FIELD(String, uid) FIELD(int, fundID)
MESSAGE(C2S_FundGift, 360)

#define S2C_FundGiftInfo_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)             \
    FIELD(Ints, commonReward)          \
    FIELD(Ints, specialReward)         \
    FIELD(int, isBuy)                  \
    FIELD(int, pageId)
MESSAGE(S2C_FundGiftInfo, 364)

#define S2C_FundGift_FIELDS(FIELD)                 \
    FIELD(int16_t, rtCode)                         \
    FIELD(int, fundId)                             \
    FIELD(std::vector<S2C_FundGiftInfo>, fundInfo) \
    FIELD(Ints, extraParm)
MESSAGE(S2C_FundGift, 361)

#define C2S_FundGiftLevelReward_FIELDS(FIELD) FIELD(String, uid) FIELD(int, toggleIndex)
MESSAGE(C2S_FundGiftLevelReward, 362)

#define C2S_FirstRechargeGetCumulativeInfo_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_FirstRechargeGetCumulativeInfo, 372)

#define C2S_FirstRechargeGetCumulativeReward_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_FirstRechargeGetCumulativeReward, 373)

#define S2C_FirstRechargeGetCumulativeInfo_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                               \
    FIELD(Ints, rewardDays)                              \
    FIELD(int, rechargeDay)
MESSAGE(S2C_FirstRechargeGetCumulativeInfo, 374)

}  // namespace vobrk
