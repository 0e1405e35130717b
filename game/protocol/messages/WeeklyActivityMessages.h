#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/OrderMessages.h"
#include "game/protocol/messages/TaskMessages.h"

// The weekly activity and its mini-games.
namespace vobrk {

MESSAGE(C2S_OpenWeeklyActivityView, 340, { String uid; });

MESSAGE(S2C_OpenWeeklyActivityView, 341, {
    int16_t rtCode;
    String dgMessage;
    int weeklyActivityID;  // a key of WeeklyActivityConfig; -1: none now
    int64_t endTime;       // Unix time
    Ints boxStateArray;    // 0 not yet, 1 ready, 2 taken
    int curExp;
    std::vector<S2C_DailyTaskData> weeklyTaskData;
    std::vector<S2C_GiftPackData> weeklyGiftpackData;
    Ints weeklyTaskRepeatNum;  // how often each task was done
});

// Asks for the state of this week's mini-game.
MESSAGE(C2S_WeeklyGamePlay, 342, { String uid; });

MESSAGE(S2C_WeeklyGoldMineInfo, 343, {
    int16_t rtCode;
    String dgMessage;
    int curCharacterID;  // where the miner stands; -1: nowhere yet
    Ints oreStatus;      // 0 whole, 1 mined, 2 the way down
    int level;
    Ints rewardStatus;  // big rewards that were found
});

MESSAGE(C2S_WeeklyGoldMineWork, 344, {
    String uid;
    int oreIndex;
});

MESSAGE(C2S_WeeklyGoldMineJump, 345, { String uid; });

MESSAGE(C2S_WeeklyActivityGetExpReward, 346, { String uid; });

MESSAGE(S2C_WeeklyLuckyTurntableInfo, 350, {
    int16_t rtCode;
    String dgMessage;
    int curExp;
    Ints boxStatus;  // 0 not yet, 1 ready, 2 taken
    int stopIndex;   // -1: nothing was drawn
});

MESSAGE(C2S_WeeklyRequestLotteryData, 351, {
    String uid;
    int btnIndex;  // 0 one draw, 1 several
});

MESSAGE(C2S_WeeklyRequestLotteryBoxData, 352, {
    String uid;
    int index;
});

MESSAGE(S2C_WeeklyCardTurnInfo, 365, {
    int16_t rtCode;
    String dgMessage;
    int curPage;
    Ints cardStatus;  // 25, row by row; 1: lit
    Ints boxStatus;   // by line: 0 not yet, 1 ready, 2 taken
    bool isTurn;      // one was lit just now
});

MESSAGE(C2S_WeeklyRequestTurnCard, 366, {
    String uid;
    int index;
});

MESSAGE(C2S_WeeklyRequestTurnCardBox, 367, {
    String uid;
    int index;
});

MESSAGE(C2S_WeeklyRequestCardPage, 371, {
    String uid;
    int index;
});

}  // namespace vobrk
