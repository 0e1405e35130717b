#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(CardRewardConfig, {
    std::string ID;
    int SurelyNum;
    std::vector<int> Probability, Type;
    std::vector<std::string> Config;
    std::vector<int> canSeeType;
    bool IsUseCardPackage;
    std::vector<int> CardPackageGrade;
    std::vector<std::string> SpecialCharacterConfig;
    std::string RewardSprite, Name_TxLocalize, Introduce_TxLocalize, SoundPath;
});

CONFIG_TABLE(CardRewardRandomConfig, {
    std::string ID;
    std::vector<int> Probability;
    std::vector<std::string> CardRewardConfig;
    int RandomType;
    std::string BigMapSprite, BigMapRewardName_TxLocalize, Tips_TxLocalize;
});

CONFIG_TABLE(CardRewardRecommendConfig, {
    std::string ID;
    std::vector<std::string> CardConfig;
});

CONFIG_TABLE(BigMapTypeCardRandomConfig, {
    int ID;
    std::vector<int> Probability;
    std::vector<std::string> CardRewardRandomConfig;
});

CONFIG_TABLE(CardShopConfig, {
    std::string ID;
    bool AllowMultipleUse;
    std::vector<int> NeedType, NeedNum;
    int ClearCardNum;
});

CONFIG_TABLE(CardUpgradeConfig, {
    std::string ID;
    int Cost, Probability;
    std::string UpgradedID;
});

CONFIG_TABLE(ReplacerRewardConfig, {
    std::string ID;
    std::vector<std::string> CardConfig;
    int CombinationType;
    std::vector<int> CardNum;
    int NeedNum, MergeType;
    std::vector<std::string> NeedMergeBuff, MergeCardID;
    std::vector<int> Mergeprobability;
});

}  // namespace vobrk
