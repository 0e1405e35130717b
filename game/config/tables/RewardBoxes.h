#pragma once
#include "game/config/Table.h"

namespace vobrk {

// Boxes of rewards. The server draws from them. The "ForUI" lists show what may be inside.
CONFIG_TABLE(NewTreasureConfig, {
    int ID;
    int Rarity, SurelyNum;
    KEY_OF(NewTreasureItemConfig) std::vector<int> NewTreasureItemConfig;
    std::vector<int> Probability;
    std::vector<int> ForUIType;
    REWARD_OF(ForUIType) std::vector<std::string> ForUIConfig;
    std::vector<int> ForUINum;
    std::vector<std::string> ItemName_TxLocalize;  // for boxes from which players choose
    int IsReadForUI;                               // 1: the "ForUI" lists are made from the items
});

// What may be in a box. Only the first of each list is shown.
CONFIG_TABLE(NewTreasureItemConfig, {
    int ID;
    std::vector<int> Probability;
    std::vector<int> Type;
    REWARD_OF(Type) std::vector<std::string> Config;
    std::vector<int> NumRandom;
});

// Boxes that open with an animation.
CONFIG_TABLE(OpenTreasureConfig, {
    int ID;
    int TreasureColor, SurelyNum;
    std::vector<std::string> ItemId;
    std::vector<int> Probability;
    std::string Name_TxLocalize;
});

// What such a box announces.
CONFIG_TABLE(OpenTreasureItemConfig, {
    std::string ID;
    int Rarity;
    int Type;  // not a reward's type but a code of its own
    std::string itemId;
    std::vector<int> RangeNum;
});

// Boxes for energy. A row's place is its ID - 1; daily ones come first.
CONFIG_TABLE(EnergyTreasureBoxConfig, {
    int ID;
    KEY_OF(MaterialConfig) int EnergyType;
    int NeedEnergy;
    int RewardType;  // 1 daily, 2 weekly
    std::vector<int> Type;
    REWARD_OF(Type) std::vector<std::string> ItemConfig;
    std::vector<int> Num;
});

}  // namespace vobrk
