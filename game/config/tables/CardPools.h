#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(NewCardPoolConfig, {
    std::string ID;
    std::vector<int> BaseRarityProbability, BaseRarityNumMul, ResetPoolCardNum, SpecialTimeRarity,
        AtLeastRarityEveryTime, AtLeastAddRarityProbabilityEveryTime;
    std::vector<std::string> SpecialNewCardPackageConfigAdd;
    std::vector<int> SpecialNewCardPackageConfigAddProbability;
    std::vector<std::string> SpecialNewCardPackageConfigReduce;
    std::vector<int> SpecialNewCardPackageConfigReduceProbability;
    std::string NewCardGiveCardConfig;
    std::vector<int> BaseGiveMaterialByRarity, BaseGiveMaterialByRarityNum, GiveMaterialBecauseOfFull,
        GiveMaterialCardAlreadyHave, SingleCostType, SingleCostNum, TenCostType, TenCostNum;
    std::string Name_TxLocalize, Introduction_TxLocalize, Icon, UISprite;
    std::vector<std::string> OnlyNewCardPackageConfig;
    std::string PoolTagSprite;
});

CONFIG_TABLE(NewCardGiveCardConfig, {
    std::string ID;
    int GiveCardTriggerTime, SurlyNum;
    std::vector<int> Probability;
    std::vector<std::string> NewCardPackageConfig;
});

CONFIG_TABLE(MagicBoxManualConfig, {
    int ID;
    int Level, CommonType;
    std::string CommonCard;
    int CommonNum, SpecialType;
    std::vector<int> CardTypeID;
    std::vector<std::string> SpecialCard;
    int SpecialNum;
    bool IsExtra;
    int SpecialCardRarity;
});

}  // namespace vobrk
