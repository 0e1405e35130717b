#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// Daily sign-in and war token.
namespace vobrk {

MESSAGE(C2S_DailySign, 69, { String uid; });

MESSAGE(S2C_DailySign, 70, {
    int16_t rtCode;
    String dgMessage;
    S2C_OpenBox itemData;
});

MESSAGE(C2S_WartokenGain, 208, {
    String uid;
    int seasonIndex;
    int boxIndex;  // the level
    int isSpecial;
    int gainAll;  // 1: everything that is ready
});

MESSAGE(S2C_WartokenGain, 209, {
    int16_t rtCode;
    Ints typeArray;
    Strings configArray;
    Ints numArray, wartokenItem, wartokenSpecialItem, gainWartokenIndex, gainWartokenSpecialIndex;
});

MESSAGE(C2S_WartokenView, 210, { String uid; });

MESSAGE(S2C_WartokenView, 211, {
    int16_t rtCode;
    int seasonIndex;  // 0: none now
    int special;      // 1: the advanced track is bought
    int wartokenLevel, wartokenExp;
    Ints wartokenItem;         // by level; 1: taken
    Ints wartokenSpecialItem;  // the same of the advanced track
    int surplusBuyTime;        // seconds
    int surplusGainTime;       // seconds
    Ints buyNum;
});

MESSAGE(C2S_TwentyEightDaysSignRefreshView, 245, { String uid; });

MESSAGE(S2C_TwentyEightDaysSignRefreshView, 246, {
    int16_t rtCode;
    int day;
    int signDay;        // days signed
    Ints refreshState;  // by day: 0 not yet, 1 taken, 2 missed
    bool isSigned;
});

MESSAGE(C2S_TwentyEightDaysSign, 247, {
    String uid;
    int signType;  // 1: for a missed day
});

MESSAGE(S2C_TwentyEightDaysSign, 248, {
    int16_t rtCode;
    Ints typeArray;
    Strings configArray;
    Ints numArray;
    int day, signDay;
    Ints refreshState;
    bool isSigned;
});

}  // namespace vobrk
