#pragma once
#include "game/protocol/Message.h"

// Leaderboards.
namespace vobrk {

#define C2S_RankTower_FIELDS(FIELD) FIELD(String, uid) FIELD(int, rank) FIELD(int, num)
MESSAGE(C2S_RankTower, 27)

#define S2C_RankTower_FIELDS(FIELD)   \
    FIELD(Strings, roomNicknameArray) \
    FIELD(Strings, characterName)     \
    FIELD(Strings, characterLevel)    \
    FIELD(Strings, characterSkin)     \
    FIELD(Ints, gameTime)             \
    FIELD(Ints, gameResult)           \
    FIELD(Strings, selfBest)          \
    FIELD(int, endTime)               \
    FIELD(Strings, characterHeadFrame)
MESSAGE(S2C_RankTower, 28)

#define C2S_RankEndless_FIELDS(FIELD) FIELD(String, uid) FIELD(int, rank)
MESSAGE(C2S_RankEndless, 259)

#define S2C_RankEndless_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)            \
    FIELD(Strings, roomNicknameArray) \
    FIELD(Strings, characterName)     \
    FIELD(Strings, characterLevel)    \
    FIELD(Strings, characterSkin)     \
    FIELD(Ints, gameTime)             \
    FIELD(Ints, gameResult)           \
    FIELD(Strings, cardPackageDate)   \
    FIELD(Strings, selfBest)          \
    FIELD(int, endTime)               \
    FIELD(Strings, characterHeadFrame)
MESSAGE(S2C_RankEndless, 260)

#define C2S_RankDreamDramaSummer_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_RankDreamDramaSummer, 375)

#define S2C_RankDreamDramaSummer_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                     \
    FIELD(Strings, roomNicknameArray)          \
    FIELD(Strings, characterName)              \
    FIELD(Strings, characterSkin)              \
    FIELD(Ints, gameTime)                      \
    FIELD(Ints, gameResult)                    \
    FIELD(Strings, selfBest)                   \
    FIELD(int, endTime)                        \
    FIELD(int, progress)                       \
    FIELD(Strings, characterHeadFrame)
MESSAGE(S2C_RankDreamDramaSummer, 376)

}  // namespace vobrk
