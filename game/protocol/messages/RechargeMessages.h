#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// First recharge, funds and month card.
namespace vobrk {

MESSAGE(C2S_MonthCardView, 212, { String uid; });

MESSAGE(S2C_MonthCardView, 213, {
    int16_t rtCode;
    int boxState;  // today's: 1 ready, 2 taken
    int day;       // left; 0: no card
    Ints buyNum;   // week cards, month cards
});

MESSAGE(C2S_MonthCardGain, 214, { String uid; });

MESSAGE(C2S_FirstRechargeInfoData, 290, { String uid; });

MESSAGE(S2C_FirstRechargeInfoData, 291, {
    int16_t rtCode;
    Ints getType;  // three days for each of three tiers; 1: taken
    int day;
    int curHasBuy;  // tiers bought
});

MESSAGE(C2S_FirstRechargeGetReward, 292, {
    String uid;
    int boxId;
});

MESSAGE(S2C_FirstRechargeGetReward, 293, {
    int16_t rtCode;
    Ints getType;
    int day, curHasBuy;
    S2C_OpenBox itemData;
});

MESSAGE(C2S_FundGift, 360, {
    String uid;
    int fundID;
});

MESSAGE(S2C_FundGiftInfo, 364, {
    int16_t rtCode;
    Ints commonReward;  // by level: 0 not yet, 1 ready, 2 taken
    Ints specialReward;
    int isBuy;
    int pageId;  // from 1
});

MESSAGE(S2C_FundGift, 361, {
    int16_t rtCode;
    int fundId;
    std::vector<S2C_FundGiftInfo> fundInfo;
    Ints extraParm;
});

MESSAGE(C2S_FundGiftLevelReward, 362, {
    String uid;
    int toggleIndex;  // the page
});

MESSAGE(C2S_FirstRechargeGetCumulativeInfo, 372, { String uid; });

MESSAGE(C2S_FirstRechargeGetCumulativeReward, 373, { String uid; });

MESSAGE(S2C_FirstRechargeGetCumulativeInfo, 374, {
    int16_t rtCode;
    Ints rewardDays;
    int rechargeDay;
});

}  // namespace vobrk
