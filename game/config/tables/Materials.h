#pragma once
#include "game/config/Table.h"

namespace vobrk {

// The catalogue of all that an account can have. Its ids are also money types (0 to 6) and the types of
// rewards. Places of rows travel between players: append new ones.
CONFIG_TABLE(MaterialConfig, {
    int ID;
    int Rarity;
    int SpecialColor;  // 0xRRGGBB; 0: white; -1: the rarity's
    int OpenType;      // 2: a box that is opened, with the same key in NewTreasureConfig
    std::string Name_TxLocalize, Introduction_TxLocalize, TypeName_TxLocalize, UISpritePathSmall,
        UISpritePathBig, UIShopSprite, TypeExplanation_TxLocalize;
    int Sort;  // not 0: held with an end time, not counted
    int DurationTime;
});

// Limits for ranges of materials. Read by the server only.
CONFIG_TABLE(MaterialGainFilterConfig, {
    int TypeStart;
    int TypeEnd, MaxNum, MinNum;
});

// What can be forged, with a second recipe for those who own the drawing.
CONFIG_TABLE(ForgingConfig, {
    std::string ID;  // weapon, or potion for WeaponType 200
    KEY_OF(MaterialConfig) std::vector<int> MaterialType;
    std::vector<std::string> MaterialConfig;
    std::vector<int> MaterialNum;
    int WeaponType;  // tab; from 100 on a weapon appears in the lobby
    KEY_OF(MaterialConfig) int ForgingDrawingsID;
    std::string WeaponSpecial_TxLocalize;
    KEY_OF(MaterialConfig) std::vector<int> MaterialTypeSpecial;
    std::vector<std::string> MaterialConfigSpecial;
    std::vector<int> MaterialNumSpecial;
});

}  // namespace vobrk
