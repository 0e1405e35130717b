#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// Battlefield, echo dream and the battle of sides.
namespace vobrk {

MESSAGE(C2S_IDBRankInfo, 319, {
    String uid;
    int rank;
});

// As S2C_RankTower.
MESSAGE(S2C_IDBRankInfo, 320, {
    int16_t rtCode;
    Strings roomNicknameArray, characterName, characterLevel, characterSkin;
    Ints gameTime, gameResult;
    Strings selfBest;
    int endTime;
    Strings characterHeadFrame;
});

MESSAGE(C2S_IDBBoxState, 321, { String uid; });

MESSAGE(S2C_IDBBoxState, 322, {
    int16_t rtCode;
    int score;  // the best
    Ints boxIDArray, boxStateArray;
});

MESSAGE(C2S_IDBOpenBox, 323, {
    String uid;
    Ints openBoxIDArray;
});

MESSAGE(S2C_IDBOpenBox, 324, {
    int16_t rtCode;
    Ints boxStateArray;
    S2C_OpenBox itemData;
});

MESSAGE(C2S_EchoDream, 356, { String uid; });

MESSAGE(S2C_EchoDream, 357, {
    int16_t rtCode;
    Ints rewardType;  // nodes whose reward is ready
    int curLayer;
    int ticketBuyNum;  // left today
});

MESSAGE(C2S_EchoDreamLevelReward, 358, { String uid; });

MESSAGE(C2S_EchoDreamTicketBuy, 359, { String uid; });

MESSAGE(C2S_EchoDreamRank, 368, {
    String uid;
    int rankType;
});

MESSAGE(S2C_EchoDreamRank, 369, {
    int16_t rtCode;
    Strings roomNicknameArray, characterName, rankPlayerUid;
    Ints characterCardLevel, characterSkin;
    Ints gameResult;  // nodes
    Ints thumbsNumArray;
    Strings selfBest;  // character, card level, skin, node; empty: none
    int endTime;
    int thumbsUpLeft;  // likes that the player may give
    int cycle;         // RankID of EchoDreamRankRobotConfig
    Strings characterHeadFrame;
});

MESSAGE(C2S_EchoDreamThumbsUp, 370, {
    String uid;
    int rank;
    String rankPlayerUid;
});

MESSAGE(C2S_SZBattleChooseSide, 403, {
    String uid;
    int side;  // 1 or 2; -1: only asks
});

MESSAGE(S2C_SZBattleChooseSide, 404, {
    int16_t rtCode;
    int side;
});

MESSAGE(C2S_SZBattleSubmit, 405, {
    String uid;
    int fortune;  // -1: only asks
});

MESSAGE(S2C_SZBattleSubmit, 406, {
    int16_t rtCode;
    int Fortune, FortuneLeft;
});

MESSAGE(C2S_SZBattleRank, 407, {
    String uid;
    int side;
});

MESSAGE(S2C_SZBattleRank, 408, {
    int16_t rtCode;
    Strings roomNicknameArray, characterName, rankPlayerUid;
    Ints characterCardLevel;
    Strings characterSkin;
    Ints gameTime, gameResult;
    Strings selfBest;
    int endTime;
    Strings characterHeadFrame;
    int side;
});

}  // namespace vobrk
