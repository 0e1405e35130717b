#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(MaterialConfig, {
    int ID;
    int Rarity, SpecialColor, OpenType;
    std::string Name_TxLocalize, Introduction_TxLocalize, TypeName_TxLocalize, UISpritePathSmall,
        UISpritePathBig, UIShopSprite, TypeExplanation_TxLocalize;
    int Sort, DurationTime;
});

CONFIG_TABLE(MaterialGainFilterConfig, {
    int TypeStart;
    int TypeEnd, MaxNum, MinNum;
});

CONFIG_TABLE(ForgingConfig, {
    std::string ID;
    std::vector<int> MaterialType;
    std::vector<std::string> MaterialConfig;
    std::vector<int> MaterialNum;
    int WeaponType, ForgingDrawingsID;
    std::string WeaponSpecial_TxLocalize;
    std::vector<int> MaterialTypeSpecial;
    std::vector<std::string> MaterialConfigSpecial;
    std::vector<int> MaterialNumSpecial;
});

}  // namespace vobrk
