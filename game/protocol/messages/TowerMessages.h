#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// Treasures of the tower and of the deep-dark tower.
namespace vobrk {

#define C2S_TowerLeveTreasure_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_TowerLeveTreasure, 187)

#define S2C_TowerLeveTreasure_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                  \
    FIELD(Ints, levelTreasureArray)         \
    FIELD(Ints, levelTreasureIsOpenArray)
MESSAGE(S2C_TowerLeveTreasure, 188)

#define C2S_TowerOpenTreasure_FIELDS(FIELD) FIELD(String, uid) FIELD(int, levelOpenTreasure)
MESSAGE(C2S_TowerOpenTreasure, 189)

#define S2C_TowerOpenTreasure_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                  \
    FIELD(Ints, levelAllTreasureOpenArray)  \
    FIELD(S2C_OpenBox, itemData)
MESSAGE(S2C_TowerOpenTreasure, 190)

#define C2S_DeepDarkLeveTreasure_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_DeepDarkLeveTreasure, 261)

#define S2C_DeepDarkLeveTreasure_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                     \
    FIELD(Ints, levelTreasureArray)            \
    FIELD(Ints, levelTreasureIsOpenArray)
MESSAGE(S2C_DeepDarkLeveTreasure, 262)

#define C2S_DeepDarkOpenTreasure_FIELDS(FIELD) FIELD(String, uid) FIELD(int, levelOpenTreasure)
MESSAGE(C2S_DeepDarkOpenTreasure, 263)

#define S2C_DeepDarOpenTreasure_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                    \
    FIELD(Ints, levelAllTreasureOpenArray)    \
    FIELD(S2C_OpenBox, itemData)
MESSAGE(S2C_DeepDarOpenTreasure, 264)

}  // namespace vobrk
