#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BalanceMessages.h"
#include "game/protocol/messages/BoxMessages.h"

// Daily tasks, achievements and missions.
namespace vobrk {

#define C2S_FinishMission_FIELDS(FIELD) FIELD(int, mission)
MESSAGE(C2S_FinishMission, 39)

#define S2C_FinishMission_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, dgMessage) FIELD(int, coin)
MESSAGE(S2C_FinishMission, 40)

#define C2S_DailyTask_FIELDS(FIELD) FIELD(int, taskId) FIELD(int, num) FIELD(Ints, extraData)
MESSAGE(C2S_DailyTask, 47)

#define S2C_DailyTaskData_FIELDS(FIELD) \
    FIELD(int, taskId)                  \
    FIELD(int, num)                     \
    FIELD(bool, isFinish)               \
    FIELD(bool, isReceive)
MESSAGE(S2C_DailyTaskData, 48)

#define C2S_ReceiveDailyTask_FIELDS(FIELD) FIELD(String, uid) FIELD(int, taskId)
MESSAGE(C2S_ReceiveDailyTask, 49)

#define S2C_ReceiveDailyTask_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                 \
    FIELD(String, dgMessage)               \
    FIELD(int, taskId)                     \
    FIELD(int, diamond)                    \
    FIELD(int, newYearMoney)               \
    FIELD(int, ActiveValue)                \
    FIELD(int, wartokenLevel)              \
    FIELD(int, wartokenExp)
MESSAGE(S2C_ReceiveDailyTask, 50)

#define S2C_AchievementData_FIELDS(FIELD) \
    FIELD(int, achievementId)             \
    FIELD(int, finishNum)                 \
    FIELD(bool, isOpenTreasure)           \
    FIELD(bool, isWear)                   \
    FIELD(int64_t, finishTime)            \
    FIELD(Ints, extraData)
MESSAGE(S2C_AchievementData, 54)

#define C2S_WearAchievement_FIELDS(FIELD) FIELD(String, uid) FIELD(int, achievementId)
MESSAGE(C2S_WearAchievement, 55)

#define S2C_WearAchievement_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                \
    FIELD(String, dgMessage)              \
    FIELD(int, wearAchievementId)
MESSAGE(S2C_WearAchievement, 56)

#define C2S_OpenAchievementTreasure_FIELDS(FIELD) FIELD(String, uid) FIELD(int, achievementId)
MESSAGE(C2S_OpenAchievementTreasure, 57)

#define S2C_OpenAchievementTreasure_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                        \
    FIELD(String, dgMessage)                      \
    FIELD(int, wearAchievementId)
MESSAGE(S2C_OpenAchievementTreasure, 58)

#define C2S_PlayDollMachine_FIELDS(FIELD) FIELD(String, uid) FIELD(int, useMoneyType)
MESSAGE(C2S_PlayDollMachine, 75)

#define S2C_PlayDollMachine_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                \
    FIELD(String, dgMessage)              \
    FIELD(MoneyData, moneyData)
MESSAGE(S2C_PlayDollMachine, 76)

#define C2S_OpenActiveBox_FIELDS(FIELD) FIELD(String, uid) FIELD(int, boxIndex) FIELD(int, taskType)
MESSAGE(C2S_OpenActiveBox, 171)

#define S2C_OpenActiveBox_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)              \
    FIELD(S2C_OpenBox, openBoxData)     \
    FIELD(Ints, activeBoxState)
MESSAGE(S2C_OpenActiveBox, 172)

#define C2S_OpenTaskView_FIELDS(FIELD) FIELD(String, uid) FIELD(int, taskType)
MESSAGE(C2S_OpenTaskView, 173)

#define S2C_OpenTaskView_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)             \
    FIELD(int, activeValue)            \
    FIELD(Ints, activeBoxState)
MESSAGE(S2C_OpenTaskView, 174)

#define C2S_GetTaskRewardByType_FIELDS(FIELD) FIELD(String, uid) FIELD(int, type) FIELD(Ints, taskIdArray)
MESSAGE(C2S_GetTaskRewardByType, 331)

#define S2C_GetTaskRewardByType_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                    \
    FIELD(String, dgMessage)                  \
    FIELD(int, type)                          \
    FIELD(Ints, taskIdArray)                  \
    FIELD(S2C_OpenBox, itemData)
MESSAGE(S2C_GetTaskRewardByType, 332)

}  // namespace vobrk
