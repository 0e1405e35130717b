#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(RelicsConfig, {
    std::string RelicsID;
    std::vector<int> EffectLevelCondition, EffectLevelLimit;
    std::string BaseBuffSkill;
    float BaseBuffValue;
    std::vector<float> GradeMultiplier;
    int RelicsPoolProbability, Rarity, NeedPieces;
    std::string RelicsSetID;
    int RelicsTypeConfig, MaterialConfig;
    std::string UISpriteBig, Name_TxLocalize, Condition_TxLocalize, Introduction_TxLocalize;
    int PropertySuffix;
    std::string RelicsDropType;
    int RelicsEffectType;
    float Score;
});

CONFIG_TABLE(RelicsTypeConfig, {
    int ID;
    std::string Name_TxLocalize, IconPath;
});

CONFIG_TABLE(RelicsSetConfig, {
    std::string RelicsSetID;
    std::vector<std::string> RelicsID;
    std::string BuffSkill1, BuffSkill2, BuffSkill3;
    std::vector<std::string> Name_TxLocalize, Introduction_TxLocalize;
    int RelicsTypeConfig;
    std::string SetName_TxLocalize;
    std::vector<int> PropertyUnlockCondition;
    std::vector<std::string> PropertyIntroduction_TxLocalize;
    std::vector<int> Value, PropertySuffix, RelicsEffectType;
    std::string RelicsParticleSystem;
});

CONFIG_TABLE(RelicsUpgradeConfig, {
    std::string RelicsID;
    std::vector<int> Type1;
    std::vector<std::string> config1;
    std::vector<int> Num, Type2;
    std::vector<std::string> config2;
    std::vector<int> Num2, Type3;
    std::vector<std::string> config3;
    std::vector<int> Num3, Type4;
    std::vector<std::string> config4;
    std::vector<int> Num4, Type5;
    std::vector<std::string> config5;
    std::vector<int> Num5;
});

CONFIG_TABLE(RelicsPoolConfig, {
    int ChildPool;
    int ParentPool;
    std::string ParentPoolName, ParentPoolSprite;
    int CostMaterialType;
    std::string CostMaterialConfig;
    int CostMaterialNum, GetScore;
    std::vector<int> Type;
    std::vector<std::string> Config;
    std::vector<int> Num, Weight, PartType;
    std::vector<std::string> PartConfig;
    std::vector<int> PartNum, PartWeight;
    std::vector<std::string> GuaranteedConfig;
    int GuaranteedTime;
    std::string RuleName;
    std::vector<std::string> Probability;
});

CONFIG_TABLE(RelicsDropTypeConfig, {
    std::string RelicsDropTypeID;
    std::string RelicsDropTypeName, RelicsDropTypeIntro;
});

}  // namespace vobrk
