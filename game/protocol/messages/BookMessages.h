#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/protocol/messages/OrderMessages.h"
#include "game/protocol/messages/TaskMessages.h"

// Fire book, magic box manual, flip card and the new player's draw.
namespace vobrk {

MESSAGE(C2S_FireBookRefreshView, 265, {
    String uid;
    int day;
});

MESSAGE(S2C_FireBookRefreshView, 266, {
    int16_t rtCode;
    int curDay;
    Ints boxStateArray;  // 0 not yet, 1 ready, 2 taken
    int curExp;
    std::vector<S2C_DailyTaskData> newYearTaskData;
    int64_t remainTime;  // seconds
});

MESSAGE(C2S_FireBookGetBox, 267, {
    String uid;
    int index;
});

MESSAGE(S2C_FireBookGetBox, 268, {
    int16_t rtCode;
    Ints boxStateArray;
    int curExp;
    Ints typeArray;
    Strings configArray;
    Ints numArray;
});

MESSAGE(C2S_FireBookGetReward, 269, {
    String uid;
    int getType, taskId;
});

MESSAGE(S2C_FireBookGetReward, 270, {
    int16_t rtCode;
    int curday;
    Ints boxStateArray;
    int curExp;
    S2C_OpenBox itemData;
    std::vector<S2C_DailyTaskData> newYearTaskData;
});

MESSAGE(C2S_MagicBoxManualView, 325, { String uid; });

MESSAGE(S2C_MagicBoxManualView, 326, {
    int16_t rtCode;
    int manualBuyType;  // 0 not bought, 1 gold, 2 diamond
    int cardType;       // a key of NewCardTypeConfig
    int manualLevel, manualExp;
    Ints manualItem;         // by level; 1: taken
    Ints manualSpecialItem;  // the same, then the extra levels
    std::vector<S2C_DailyTaskData> manualTask;
});

MESSAGE(C2S_MagicBoxManualGain, 327, {
    String uid;
    Ints itemIndex;
    Ints isSpecial;  // for each: 0 common, 1 special
});

MESSAGE(S2C_MagicBoxManualGain, 328, {
    int16_t rtCode;
    S2C_OpenBox itemData;
    Ints manualItem, manualSpecialItem;
});

MESSAGE(C2S_MagicBoxManualSelectCardType, 329, {
    String uid;
    int cardType;
});

MESSAGE(S2C_MagicBoxManualSelectCardType, 330, {
    int16_t rtCode;
    int cardType;
});

MESSAGE(C2S_ActivityFlipCardInfo, 400, { String uid; });

MESSAGE(S2C_ActivityFlipCardInfo, 401, {
    int16_t rtCode;
    std::vector<S2C_GiftPackData> giftpackData;
    int64_t endTime;  // Unix time
    int season;       // a key of TurnActivityConfig; 0: none now
    int curPage;
    Ints cardStatus;  // 16, row by row; 1: turned
    Ints boxStatus;   // four columns, the diagonal, four rows; 2: taken
    bool isTurn;      // flipIndexArray was turned just now
    Ints flipIndexArray;
});

MESSAGE(C2S_ActivityFlipCard, 402, {
    String uid;
    int flipCount;
    bool isNext;  // on to the next page
});

MESSAGE(C2S_NewPlayerRevel, 461, {
    String uid;
    int receiveRevelType;  // 0 only asks, 1 cards, 2 sigils, 3 relics
    Ints receiveIndex;     // the step; behind the last, the reward for all
});

MESSAGE(S2C_NewPlayerRevel, 462, {
    int16_t rtCode;
    int endTime;
    Ints drawNum;     // of cards, sigils, relics
    Ints cardStatus;  // by step: 1 ready, 2 taken
    Ints sigilStatus, relicsStatus;
});

}  // namespace vobrk
