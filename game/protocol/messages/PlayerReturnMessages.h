#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/protocol/messages/OrderMessages.h"
#include "game/protocol/messages/TaskMessages.h"

// What returning players are offered.
namespace vobrk {

MESSAGE(C2S_PlayerReturn, 377, { String uid; });

MESSAGE(S2C_PlayerReturn, 378, {
    int16_t rtCode;
    bool isPlayerReturn;
    bool isFirstTimeOpen;  // then a welcome is shown
    int64_t remainTime;    // its end
});

MESSAGE(C2S_PlayerReturnDailySign, 379, {
    String uid;
    bool playerCheckIn;
});

MESSAGE(S2C_PlayerReturnDailySign, 380, {
    int16_t rtCode;
    int finishDailySignDay;
    bool isFinishDailySign;
    String dgMessage;
    S2C_OpenBox itemData;
});

MESSAGE(C2S_PlayerReturnBattlePass, 381, { String uid; });

MESSAGE(S2C_PlayerReturnBattlePass, 382, {
    int16_t rtCode;
    int battlePassBuyType;  // 1: the advanced track is bought
    int battlePassLevel, battlePassExp;
    Ints battlePassItem;  // by level; 1: taken
    Ints battlePassSpecialItem;
});

MESSAGE(C2S_PlayerReturnTask, 383, { String uid; });

MESSAGE(S2C_PlayerReturnTask, 384, {
    int16_t rtCode;
    int battlePassLevel, battlePassExp;
    std::vector<S2C_DailyTaskData> playerReturnTask;
    int dayExp;
});

MESSAGE(C2S_PlayerReturnGiftPack, 385, { String uid; });

MESSAGE(S2C_PlayerReturnGiftPack, 386, {
    int16_t rtCode;
    std::vector<S2C_GiftPackData> giftpackRefreshArray;
});

MESSAGE(C2S_PlayerReturnBattlePassGain, 387, {
    String uid;
    Ints itemIndex, isSpecial;
});

MESSAGE(S2C_PlayerReturnBattlePassGain, 388, {
    int16_t rtCode;
    S2C_OpenBox itemData;
    Ints battlePassItem, battlePassSpecialItem;
});

}  // namespace vobrk
