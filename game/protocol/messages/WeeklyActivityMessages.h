#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/OrderMessages.h"
#include "game/protocol/messages/TaskMessages.h"

// The weekly activity and its mini-games.
namespace vobrk {

#define C2S_OpenWeeklyActivityView_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_OpenWeeklyActivityView, 340)

#define S2C_OpenWeeklyActivityView_FIELDS(FIELD)             \
    FIELD(int16_t, rtCode)                                   \
    FIELD(String, dgMessage)                                 \
    FIELD(int, weeklyActivityID)                             \
    FIELD(int64_t, endTime)                                  \
    FIELD(Ints, boxStateArray)                               \
    FIELD(int, curExp)                                       \
    FIELD(std::vector<S2C_DailyTaskData>, weeklyTaskData)    \
    FIELD(std::vector<S2C_GiftPackData>, weeklyGiftpackData) \
    FIELD(Ints, weeklyTaskRepeatNum)
MESSAGE(S2C_OpenWeeklyActivityView, 341)

#define C2S_WeeklyGamePlay_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_WeeklyGamePlay, 342)

#define S2C_WeeklyGoldMineInfo_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                   \
    FIELD(String, dgMessage)                 \
    FIELD(int, curCharacterID)               \
    FIELD(Ints, oreStatus)                   \
    FIELD(int, level)                        \
    FIELD(Ints, rewardStatus)
MESSAGE(S2C_WeeklyGoldMineInfo, 343)

#define C2S_WeeklyGoldMineWork_FIELDS(FIELD) FIELD(String, uid) FIELD(int, oreIndex)
MESSAGE(C2S_WeeklyGoldMineWork, 344)

#define C2S_WeeklyGoldMineJump_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_WeeklyGoldMineJump, 345)

#define C2S_WeeklyActivityGetExpReward_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_WeeklyActivityGetExpReward, 346)

#define S2C_WeeklyLuckyTurntableInfo_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                         \
    FIELD(String, dgMessage)                       \
    FIELD(int, curExp)                             \
    FIELD(Ints, boxStatus)                         \
    FIELD(int, stopIndex)
MESSAGE(S2C_WeeklyLuckyTurntableInfo, 350)

#define C2S_WeeklyRequestLotteryData_FIELDS(FIELD) FIELD(String, uid) FIELD(int, btnIndex)
MESSAGE(C2S_WeeklyRequestLotteryData, 351)

#define C2S_WeeklyRequestLotteryBoxData_FIELDS(FIELD) FIELD(String, uid) FIELD(int, index)
MESSAGE(C2S_WeeklyRequestLotteryBoxData, 352)

#define S2C_WeeklyCardTurnInfo_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                   \
    FIELD(String, dgMessage)                 \
    FIELD(int, curPage)                      \
    FIELD(Ints, cardStatus)                  \
    FIELD(Ints, boxStatus)                   \
    FIELD(bool, isTurn)
MESSAGE(S2C_WeeklyCardTurnInfo, 365)

#define C2S_WeeklyRequestTurnCard_FIELDS(FIELD) FIELD(String, uid) FIELD(int, index)
MESSAGE(C2S_WeeklyRequestTurnCard, 366)

#define C2S_WeeklyRequestTurnCardBox_FIELDS(FIELD) FIELD(String, uid) FIELD(int, index)
MESSAGE(C2S_WeeklyRequestTurnCardBox, 367)

#define C2S_WeeklyRequestCardPage_FIELDS(FIELD) FIELD(String, uid) FIELD(int, index)
MESSAGE(C2S_WeeklyRequestCardPage, 371)

}  // namespace vobrk
