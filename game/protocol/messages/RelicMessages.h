#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// Relics.
namespace vobrk {

#define S2C_RelicsData_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)           \
    FIELD(String, relicsID)          \
    FIELD(int, level)                \
    FIELD(int, star)
MESSAGE(S2C_RelicsData, 389)

#define C2S_RelicsDrawInfo_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_RelicsDrawInfo, 390)

#define S2C_RelicsDrawInfo_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)               \
    FIELD(Ints, guaranteeCount)          \
    FIELD(Ints, scoreRewardState)        \
    FIELD(int, score)                    \
    FIELD(int, totalScore)
MESSAGE(S2C_RelicsDrawInfo, 391)

#define C2S_RelicsDrawGet_FIELDS(FIELD) FIELD(String, uid) FIELD(int, drawID) FIELD(int, drawCount)
MESSAGE(C2S_RelicsDrawGet, 392)

#define S2C_RelicsDrawGet_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)              \
    FIELD(S2C_OpenBox, itemData)        \
    FIELD(S2C_RelicsDrawInfo, relicsDrawInfo)
MESSAGE(S2C_RelicsDrawGet, 393)

#define C2S_RelicsDrawScoreRewardGet_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_RelicsDrawScoreRewardGet, 394)

#define C2S_RelicsComplete_FIELDS(FIELD) FIELD(String, uid) FIELD(String, relicsID)
MESSAGE(C2S_RelicsComplete, 395)

#define C2S_RelicsLevelUp_FIELDS(FIELD) \
    FIELD(String, uid)                  \
    FIELD(Strings, relicsID)            \
    FIELD(int, isStar)                  \
    FIELD(Ints, materialID)             \
    FIELD(Ints, materialNum)
MESSAGE(C2S_RelicsLevelUp, 396)

#define C2S_RelicsSynthesis_FIELDS(FIELD) FIELD(String, uid) FIELD(Ints, materialID) FIELD(Ints, materialNum)
MESSAGE(C2S_RelicsSynthesis, 397)

#define S2C_RelicsCondition_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(Ints, conditionID) FIELD(Ints, num)
MESSAGE(S2C_RelicsCondition, 398)

#define S2C_RelicsDatas_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(std::vector<S2C_RelicsData>, relicData)
MESSAGE(S2C_RelicsDatas, 399)

}  // namespace vobrk
