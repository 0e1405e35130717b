#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/protocol/messages/OrderMessages.h"
#include "game/protocol/messages/TaskMessages.h"

// What returning players are offered.
namespace vobrk {

#define C2S_PlayerReturn_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_PlayerReturn, 377)

#define S2C_PlayerReturn_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)             \
    FIELD(bool, isPlayerReturn)        \
    FIELD(bool, isFirstTimeOpen)       \
    FIELD(int64_t, remainTime)
MESSAGE(S2C_PlayerReturn, 378)

#define C2S_PlayerReturnDailySign_FIELDS(FIELD) FIELD(String, uid) FIELD(bool, playerCheckIn)
MESSAGE(C2S_PlayerReturnDailySign, 379)

#define S2C_PlayerReturnDailySign_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                      \
    FIELD(int, finishDailySignDay)              \
    FIELD(bool, isFinishDailySign)              \
    FIELD(String, dgMessage)                    \
    FIELD(S2C_OpenBox, itemData)
MESSAGE(S2C_PlayerReturnDailySign, 380)

#define C2S_PlayerReturnBattlePass_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_PlayerReturnBattlePass, 381)

#define S2C_PlayerReturnBattlePass_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                       \
    FIELD(int, battlePassBuyType)                \
    FIELD(int, battlePassLevel)                  \
    FIELD(int, battlePassExp)                    \
    FIELD(Ints, battlePassItem)                  \
    FIELD(Ints, battlePassSpecialItem)
MESSAGE(S2C_PlayerReturnBattlePass, 382)

#define C2S_PlayerReturnTask_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_PlayerReturnTask, 383)

#define S2C_PlayerReturnTask_FIELDS(FIELD)                  \
    FIELD(int16_t, rtCode)                                  \
    FIELD(int, battlePassLevel)                             \
    FIELD(int, battlePassExp)                               \
    FIELD(std::vector<S2C_DailyTaskData>, playerReturnTask) \
    FIELD(int, dayExp)
MESSAGE(S2C_PlayerReturnTask, 384)

#define C2S_PlayerReturnGiftPack_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_PlayerReturnGiftPack, 385)

#define S2C_PlayerReturnGiftPack_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                     \
    FIELD(std::vector<S2C_GiftPackData>, giftpackRefreshArray)
MESSAGE(S2C_PlayerReturnGiftPack, 386)

#define C2S_PlayerReturnBattlePassGain_FIELDS(FIELD) \
    FIELD(String, uid)                               \
    FIELD(Ints, itemIndex)                           \
    FIELD(Ints, isSpecial)
MESSAGE(C2S_PlayerReturnBattlePassGain, 387)

#define S2C_PlayerReturnBattlePassGain_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                           \
    FIELD(S2C_OpenBox, itemData)                     \
    FIELD(Ints, battlePassItem)                      \
    FIELD(Ints, battlePassSpecialItem)
MESSAGE(S2C_PlayerReturnBattlePassGain, 388)

}  // namespace vobrk
