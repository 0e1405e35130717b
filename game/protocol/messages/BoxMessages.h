#pragma once
#include "game/protocol/Message.h"

// Reward lists, boxes and treasures.
namespace vobrk {

#define S2C_TreasureItemData_FIELDS(FIELD) FIELD(String, openTreasureItemId) FIELD(int, num)
MESSAGE(S2C_TreasureItemData, 60)

#define S2C_OpenTreasure_FIELDS(FIELD)                 \
    FIELD(int16_t, rtCode)                             \
    FIELD(String, dgMessage)                           \
    FIELD(int, openTreasureId)                         \
    FIELD(std::vector<S2C_TreasureItemData>, itemData) \
    FIELD(bool, isDontPlayOpenTreasureAnimation)
MESSAGE(S2C_OpenTreasure, 59)

#define C2S_OpenBox_FIELDS(FIELD) FIELD(String, uid) FIELD(int, boxID)
MESSAGE(C2S_OpenBox, 152)

// What the player gained or, with a negative number, spent: three lists, item by item. Comes alone and in
// many replies.
#define S2C_OpenBox_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)        \
    FIELD(Ints, typeArray)        \
    FIELD(Strings, configArray)   \
    FIELD(Ints, numArray)         \
    FIELD(int, boxID)             \
    FIELD(int, rarity)
MESSAGE(S2C_OpenBox, 153)

#define S2C_AbyssBoxInfoData_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                 \
    FIELD(int, curNum)                     \
    FIELD(int, curWeekendNum)              \
    FIELD(Ints, dayState)                  \
    FIELD(Ints, weekendState)              \
    FIELD(int, isMulti)
MESSAGE(S2C_AbyssBoxInfoData, 287)

#define C2S_GetAbyssBox_FIELDS(FIELD) FIELD(String, uid) FIELD(int, rewardType)
MESSAGE(C2S_GetAbyssBox, 288)

#define S2C_GetAbyssBox_FIELDS(FIELD)             \
    FIELD(int16_t, rtCode)                        \
    FIELD(S2C_AbyssBoxInfoData, abyssBoxInfoData) \
    FIELD(S2C_OpenBox, boxData)
MESSAGE(S2C_GetAbyssBox, 289)

#define S2C_OpenBoxCustom_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)              \
    FIELD(Ints, typeArray)              \
    FIELD(Strings, configArray)         \
    FIELD(Ints, numArray)               \
    FIELD(int, boxID)                   \
    FIELD(int, rarity)
MESSAGE(S2C_OpenBoxCustom, 347)

#define C2S_OpenChooseBox_FIELDS(FIELD) \
    FIELD(String, uid)                  \
    FIELD(int, boxID)                   \
    FIELD(Ints, newTreasureItemID)      \
    FIELD(Ints, numArray)
MESSAGE(C2S_OpenChooseBox, 348)

}  // namespace vobrk
