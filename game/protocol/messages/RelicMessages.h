#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// Relics.
namespace vobrk {

MESSAGE(S2C_RelicsData, 389, {
    int16_t rtCode;
    String relicsID;  // a key of RelicsConfig
    int level, star;
});

MESSAGE(C2S_RelicsDrawInfo, 390, { String uid; });

MESSAGE(S2C_RelicsDrawInfo, 391, {
    int16_t rtCode;
    Ints guaranteeCount;    // by rarity
    Ints scoreRewardState;  // 1: can be taken
    int score;              // towards the next reward
    int totalScore;
});

MESSAGE(C2S_RelicsDrawGet, 392, {
    String uid;
    int drawID;  // 10 × pool + rarity
    int drawCount;
});

MESSAGE(S2C_RelicsDrawGet, 393, {
    int16_t rtCode;
    S2C_OpenBox itemData;
    S2C_RelicsDrawInfo relicsDrawInfo;
});

MESSAGE(C2S_RelicsDrawScoreRewardGet, 394, { String uid; });

MESSAGE(C2S_RelicsComplete, 395, { String uid, relicsID; });

MESSAGE(C2S_RelicsLevelUp, 396, {
    String uid;
    Strings relicsID;
    int isStar;  // 1: their stars, else their levels
    Ints materialID, materialNum;
});

MESSAGE(C2S_RelicsSynthesis, 397, {
    String uid;
    Ints materialID, materialNum;
});

// How far each condition of relics is met.
MESSAGE(S2C_RelicsCondition, 398, {
    int16_t rtCode;
    Ints conditionID, num;
});

// Those that have changed.
MESSAGE(S2C_RelicsDatas, 399, {
    int16_t rtCode;
    std::vector<S2C_RelicsData> relicData;
});

}  // namespace vobrk
