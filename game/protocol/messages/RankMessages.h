#pragma once
#include "game/protocol/Message.h"

// Leaderboards.
namespace vobrk {

MESSAGE(C2S_RankTower, 27, {
    String uid;
    int rank, num;
});

// One entry for each place. The members of a team stand in one text, with | between them.
MESSAGE(S2C_RankTower, 28, {
    Strings roomNicknameArray, characterName, characterLevel, characterSkin;
    Ints gameTime;     // ms
    Ints gameResult;   // levels
    Strings selfBest;  // character, (unused), skin, levels, time
    int endTime;
    Strings characterHeadFrame;
});

MESSAGE(C2S_RankEndless, 259, {
    String uid;
    int rank;
});

MESSAGE(S2C_RankEndless, 260, {
    int16_t rtCode;
    Strings roomNicknameArray, characterName, characterLevel, characterSkin;
    Ints gameTime, gameResult;
    Strings cardPackageDate, selfBest;
    int endTime;
    Strings characterHeadFrame;
});

MESSAGE(C2S_RankDreamDramaSummer, 375, { String uid; });

MESSAGE(S2C_RankDreamDramaSummer, 376, {
    int16_t rtCode;
    Strings roomNicknameArray, characterName, characterSkin;
    Ints gameTime, gameResult;
    Strings selfBest;
    int endTime, progress;
    Strings characterHeadFrame;
});

}  // namespace vobrk
