#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// Treasures of the tower and of the deep-dark tower.
namespace vobrk {

MESSAGE(C2S_TowerLeveTreasure, 187, { String uid; });

MESSAGE(S2C_TowerLeveTreasure, 188, {
    int16_t rtCode;
    Ints levelTreasureArray;
    Ints levelTreasureIsOpenArray;  // by level: 0 not yet, 1 ready, 2 taken
});

MESSAGE(C2S_TowerOpenTreasure, 189, {
    String uid;
    int levelOpenTreasure;  // a key of NewTreasureConfig
});

MESSAGE(S2C_TowerOpenTreasure, 190, {
    int16_t rtCode;
    Ints levelAllTreasureOpenArray;
    S2C_OpenBox itemData;
});

MESSAGE(C2S_DeepDarkLeveTreasure, 261, { String uid; });

MESSAGE(S2C_DeepDarkLeveTreasure, 262, {
    int16_t rtCode;
    Ints levelTreasureArray, levelTreasureIsOpenArray;
});

MESSAGE(C2S_DeepDarkOpenTreasure, 263, {
    String uid;
    int levelOpenTreasure;
});

MESSAGE(S2C_DeepDarOpenTreasure, 264, {
    int16_t rtCode;
    Ints levelAllTreasureOpenArray;
    S2C_OpenBox itemData;
});

}  // namespace vobrk
