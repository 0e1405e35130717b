#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BalanceMessages.h"
#include "game/protocol/messages/BoxMessages.h"

// Daily tasks, achievements and missions.
namespace vobrk {

MESSAGE(C2S_FinishMission, 39, { int mission; });

MESSAGE(S2C_FinishMission, 40, {
    int16_t rtCode;
    String dgMessage;
    int coin;
});

// What one run adds to a task or achievement.
MESSAGE(C2S_DailyTask, 47, {
    int taskId, num;
    Ints extraData;  // kinds that have been counted
});

// Comes alone when a task changes.
MESSAGE(S2C_DailyTaskData, 48, {
    int taskId;  // a key of DailyTaskConfig, for the fire book of FireBookConfig
    int num;
    bool isFinish;
    bool isReceive;  // the reward is taken
});

MESSAGE(C2S_ReceiveDailyTask, 49, {
    String uid;
    int taskId;
});

MESSAGE(S2C_ReceiveDailyTask, 50, {
    int16_t rtCode;
    String dgMessage;
    int taskId;
    int diamond;  // balances after it
    int newYearMoney, ActiveValue, wartokenLevel, wartokenExp;
});

MESSAGE(S2C_AchievementData, 54, {
    int achievementId, finishNum;
    bool isOpenTreasure, isWear;
    int64_t finishTime;  // Unix time
    Ints extraData;      // as in C2S_DailyTask
});

MESSAGE(C2S_WearAchievement, 55, {
    String uid;
    int achievementId;
});

MESSAGE(S2C_WearAchievement, 56, {
    int16_t rtCode;
    String dgMessage;
    int wearAchievementId;
});

MESSAGE(C2S_OpenAchievementTreasure, 57, {
    String uid;
    int achievementId;
});

MESSAGE(S2C_OpenAchievementTreasure, 58, {
    int16_t rtCode;
    String dgMessage;
    int wearAchievementId;
});

MESSAGE(C2S_PlayDollMachine, 75, {
    String uid;
    int useMoneyType;
});

MESSAGE(S2C_PlayDollMachine, 76, {
    int16_t rtCode;
    String dgMessage;
    MoneyData moneyData;
});

MESSAGE(C2S_OpenActiveBox, 171, {
    String uid;
    int boxIndex, taskType;
});

MESSAGE(S2C_OpenActiveBox, 172, {
    int16_t rtCode;
    S2C_OpenBox openBoxData;
    Ints activeBoxState;  // 1 closed, 2 opened
});

MESSAGE(C2S_OpenTaskView, 173, {
    String uid;
    int taskType;
});

MESSAGE(S2C_OpenTaskView, 174, {
    int16_t rtCode;
    int activeValue;
    Ints activeBoxState;
});

MESSAGE(C2S_GetTaskRewardByType, 331, {
    String uid;
    int type;  // 1 weekly activity, 2 magic box manual, 3 returning player, 4 season
    Ints taskIdArray;
});

MESSAGE(S2C_GetTaskRewardByType, 332, {
    int16_t rtCode;
    String dgMessage;
    int type;
    Ints taskIdArray;
    S2C_OpenBox itemData;
});

}  // namespace vobrk
