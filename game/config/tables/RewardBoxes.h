#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(NewTreasureConfig, {
    int ID;
    int Rarity, SurelyNum;
    std::vector<int> NewTreasureItemConfig, Probability, ForUIType;
    std::vector<std::string> ForUIConfig;
    std::vector<int> ForUINum;
    std::vector<std::string> ItemName_TxLocalize;
    int IsReadForUI;
});

CONFIG_TABLE(NewTreasureItemConfig, {
    int ID;
    std::vector<int> Probability, Type;
    std::vector<std::string> Config;
    std::vector<int> NumRandom;
});

CONFIG_TABLE(OpenTreasureConfig, {
    int ID;
    int TreasureColor, SurelyNum;
    std::vector<std::string> ItemId;
    std::vector<int> Probability;
    std::string Name_TxLocalize;
});

CONFIG_TABLE(OpenTreasureItemConfig, {
    std::string ID;
    int Rarity, Type;
    std::string itemId;
    std::vector<int> RangeNum;
});

CONFIG_TABLE(EnergyTreasureBoxConfig, {
    int ID;
    int EnergyType, NeedEnergy, RewardType;
    std::vector<int> Type;
    std::vector<std::string> ItemConfig;
    std::vector<int> Num;
});

}  // namespace vobrk
