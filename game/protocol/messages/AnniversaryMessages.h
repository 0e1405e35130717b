#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// Anniversary and memoirs.
namespace vobrk {

// What the player has done since the beginning.
MESSAGE(S2C_MemoirsInfoData, 294, {
    int16_t rtCode;
    int64_t registerTime;  // Unix time
    int day;               // 0: nothing to tell
    int hunterLevel;
    String smallHeadId, playerHeadFrame;
    int unlockAchieveNum, totalAchieveNum, achievePecentage;
    String characterID;  // the key, then $ and a text
    int skinIndex, talentNum, skinNum, unlockSkinNum, unlockLegSkinNum, unlockCharacterNum,
        unlockSkinPecentage, starLevel, cardLevel, totalCardLevel, totalSummonCardNum, orangeCardNum,
        prupleCardNum, orangePecentage, purplePecentage, cardPackageID, unlockPetNum;
    String petID;
    int petStarLevel, petLevel, relicScore, relicType;
    Ints honorIDArray;
    Ints honorPecentageArray;  // the percentage of players who are surpassed
});

MESSAGE(C2S_AnniversarySign, 299, { String uid; });

MESSAGE(S2C_AnniversarySign, 300, {
    int16_t rtCode;
    String dgMessage;
    S2C_OpenBox itemData;
});

MESSAGE(C2S_AnniversaryCakeInfoData, 301, { String uid; });

MESSAGE(S2C_AnniversaryCakeInfoData, 302, {
    int16_t rtCode;
    int anniversCystalNum;
    int curNum;  // how full the gauge is
    S2C_OpenBox itemData;
});

MESSAGE(C2S_GetAnniversaryLotteryReward, 303, {
    String uid;
    int type;  // 0 one draw, 1 five
});

MESSAGE(S2C_GetAnniversaryLotteryReward, 304, {
    int16_t rtCode;
    String dgMessage;
    int curNum, useNum;
    S2C_OpenBox itemData;
});

MESSAGE(C2S_AnniversaryExchangeReward, 305, {
    String uid;
    int index;  // a key of AnniversaryRewardConfig
});

MESSAGE(S2C_AnniversaryExchangeReward, 306, {
    int16_t rtCode;
    String dgMessage;
    int anniversCystalNum;
    S2C_OpenBox itemData;
    Ints rewardStateArray;
});

MESSAGE(C2S_OpenAnniversaryRewardView, 307, { String uid; });

MESSAGE(S2C_OpenAnniversaryRewardView, 308, {
    int16_t rtCode;
    int anniversCystalNum;
    Ints rewardStateArray;  // those that can't be had any more
});

MESSAGE(S2C_AnniversaryInfoData, 309, {
    int finishAnniversarySignDay;
    bool isFinishAnniversarySign, isGetMemoirsShareReward;
    S2C_AnniversaryCakeInfoData anniversaryCakeInfoData;
});

MESSAGE(C2S_MemoirsShareReward, 310, {
    String uid;
    int type;  // 1 memoirs, 2 a run, 3 a dream drama
});

MESSAGE(S2C_MemoirsShareReward, 311, {
    int16_t rtCode;
    String dgMessage;
    S2C_OpenBox itemData;
});

MESSAGE(C2S_AnniversaryHitDragon, 313, { String uid; });

MESSAGE(S2C_AnniversaryHitDragon, 314, {
    int16_t rtCode;
    String dgMessage;
    int energy;
});

}  // namespace vobrk
