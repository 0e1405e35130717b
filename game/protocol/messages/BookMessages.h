#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/protocol/messages/OrderMessages.h"
#include "game/protocol/messages/TaskMessages.h"

// Fire book, magic box manual, flip card and the new player's draw.
namespace vobrk {

#define C2S_FireBookRefreshView_FIELDS(FIELD) FIELD(String, uid) FIELD(int, day)
MESSAGE(C2S_FireBookRefreshView, 265)

#define S2C_FireBookRefreshView_FIELDS(FIELD)              \
    FIELD(int16_t, rtCode)                                 \
    FIELD(int, curDay)                                     \
    FIELD(Ints, boxStateArray)                             \
    FIELD(int, curExp)                                     \
    FIELD(std::vector<S2C_DailyTaskData>, newYearTaskData) \
    FIELD(int64_t, remainTime)
MESSAGE(S2C_FireBookRefreshView, 266)

#define C2S_FireBookGetBox_FIELDS(FIELD) FIELD(String, uid) FIELD(int, index)
MESSAGE(C2S_FireBookGetBox, 267)

#define S2C_FireBookGetBox_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)               \
    FIELD(Ints, boxStateArray)           \
    FIELD(int, curExp)                   \
    FIELD(Ints, typeArray)               \
    FIELD(Strings, configArray)          \
    FIELD(Ints, numArray)
MESSAGE(S2C_FireBookGetBox, 268)

#define C2S_FireBookGetReward_FIELDS(FIELD) FIELD(String, uid) FIELD(int, getType) FIELD(int, taskId)
MESSAGE(C2S_FireBookGetReward, 269)

#define S2C_FireBookGetReward_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                  \
    FIELD(int, curday)                      \
    FIELD(Ints, boxStateArray)              \
    FIELD(int, curExp)                      \
    FIELD(S2C_OpenBox, itemData)            \
    FIELD(std::vector<S2C_DailyTaskData>, newYearTaskData)
MESSAGE(S2C_FireBookGetReward, 270)

#define C2S_MagicBoxManualView_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_MagicBoxManualView, 325)

#define S2C_MagicBoxManualView_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                   \
    FIELD(int, manualBuyType)                \
    FIELD(int, cardType)                     \
    FIELD(int, manualLevel)                  \
    FIELD(int, manualExp)                    \
    FIELD(Ints, manualItem)                  \
    FIELD(Ints, manualSpecialItem)           \
    FIELD(std::vector<S2C_DailyTaskData>, manualTask)
MESSAGE(S2C_MagicBoxManualView, 326)

#define C2S_MagicBoxManualGain_FIELDS(FIELD) FIELD(String, uid) FIELD(Ints, itemIndex) FIELD(Ints, isSpecial)
MESSAGE(C2S_MagicBoxManualGain, 327)

#define S2C_MagicBoxManualGain_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                   \
    FIELD(S2C_OpenBox, itemData)             \
    FIELD(Ints, manualItem)                  \
    FIELD(Ints, manualSpecialItem)
MESSAGE(S2C_MagicBoxManualGain, 328)

#define C2S_MagicBoxManualSelectCardType_FIELDS(FIELD) FIELD(String, uid) FIELD(int, cardType)
MESSAGE(C2S_MagicBoxManualSelectCardType, 329)

#define S2C_MagicBoxManualSelectCardType_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(int, cardType)
MESSAGE(S2C_MagicBoxManualSelectCardType, 330)

#define C2S_ActivityFlipCardInfo_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_ActivityFlipCardInfo, 400)

#define S2C_ActivityFlipCardInfo_FIELDS(FIELD)         \
    FIELD(int16_t, rtCode)                             \
    FIELD(std::vector<S2C_GiftPackData>, giftpackData) \
    FIELD(int64_t, endTime)                            \
    FIELD(int, season)                                 \
    FIELD(int, curPage)                                \
    FIELD(Ints, cardStatus)                            \
    FIELD(Ints, boxStatus)                             \
    FIELD(bool, isTurn)                                \
    FIELD(Ints, flipIndexArray)
MESSAGE(S2C_ActivityFlipCardInfo, 401)

#define C2S_ActivityFlipCard_FIELDS(FIELD) FIELD(String, uid) FIELD(int, flipCount) FIELD(bool, isNext)
MESSAGE(C2S_ActivityFlipCard, 402)

#define C2S_NewPlayerRevel_FIELDS(FIELD) \
    FIELD(String, uid)                   \
    FIELD(int, receiveRevelType)         \
    FIELD(Ints, receiveIndex)
MESSAGE(C2S_NewPlayerRevel, 461)

#define S2C_NewPlayerRevel_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)               \
    FIELD(int, endTime)                  \
    FIELD(Ints, drawNum)                 \
    FIELD(Ints, cardStatus)              \
    FIELD(Ints, sigilStatus)             \
    FIELD(Ints, relicsStatus)
MESSAGE(S2C_NewPlayerRevel, 462)

}  // namespace vobrk
