#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(EchoDreamLevelConfig, {
    int ID;
    std::string Scene;
    std::vector<std::string> CardConfig, PlayerCardConfig;
    int Time, LevelConfig;
    std::string SceneReplaceItemConfig, CardRewardRandomConfig;
});

CONFIG_TABLE(EchoDreamNodeConfig, {
    int NodeID;
    std::vector<int> LevelID;
    std::vector<std::string> FactorName_TxLocalize, Factor_TxLocalize, Factor_Icon, CardConfig,
        PlayerCardConfig, SmallFactor_TxLocalize;
    int NewTreasureConfig;
    std::string Icon2, Icon2_TxLocalize;
    int CycleNum;
});

CONFIG_TABLE(EchoDreamRankNewPlayerRewardConfig, {
    int ID;
    std::vector<int> Rank;
    int NewTreasureConfig;
});

CONFIG_TABLE(EchoDreamRankRobotConfig, {
    int RankID;
    std::string CharacterName;
    int CharacterSkin;
    std::string Name;
    int CardLevel, LayerNum;
});

CONFIG_TABLE(DreamDramaSummerConfig, {
    int ID;
    std::vector<int> TypeProbability, WeaponProbability;
    std::vector<std::string> WeaponContent;
    std::vector<int> WeaponPrice, CardPackageProbability;
    std::vector<std::string> CardPackageContent;
    std::vector<int> CardPackagePrice, CardProbability;
    std::vector<std::string> CardContent;
    std::vector<int> CardPrice, BottleProbability;
    std::vector<std::string> BottleContent;
    std::vector<int> BottlePrice, WeaponPriceAddTarget, WeaponPriceAddProbability, CardPackagePriceAddTarget,
        CardPackagePriceAddProbability;
});

}  // namespace vobrk
