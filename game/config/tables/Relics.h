#pragma once
#include "game/config/Table.h"

namespace vobrk {

// Relics. Players put them together from pieces, and then raise their level (0 to 12) and their stars (0 to
// 6).
CONFIG_TABLE(RelicsConfig, {
    std::string RelicsID;
    std::vector<int> EffectLevelCondition;  // what the server counts; the more, the stronger the effect
    std::vector<int> EffectLevelLimit;      // the most that counts; without a condition: what a level adds
    std::string BaseBuffSkill;              // a buff, or "Soul" or "Gold" at the start of a run
    float BaseBuffValue;                    // as shown
    std::vector<float> GradeMultiplier;     // by star
    int RelicsPoolProbability, Rarity, NeedPieces;
    KEY_OF(RelicsSetConfig) std::string RelicsSetID;
    KEY_OF(RelicsTypeConfig) int RelicsTypeConfig;
    KEY_OF(MaterialConfig) int MaterialConfig;
    std::string UISpriteBig, Name_TxLocalize, Condition_TxLocalize, Introduction_TxLocalize;
    int PropertySuffix;  // 1 points, 2 percent
    KEY_OF(RelicsDropTypeConfig) std::string RelicsDropType;
    int RelicsEffectType;
    float Score;  // weight in the account's relic score
});

// Sets of four relics. All four together give buffs at star 0, 3 and 6.
CONFIG_TABLE(RelicsSetConfig, {
    std::string RelicsSetID;
    KEY_OF(RelicsConfig) std::vector<std::string> RelicsID;
    KEY_OF(BuffSkillConfig) std::string BuffSkill1, BuffSkill2, BuffSkill3;
    std::vector<std::string> Name_TxLocalize, Introduction_TxLocalize;
    KEY_OF(RelicsTypeConfig) int RelicsTypeConfig;
    std::string SetName_TxLocalize;
    std::vector<int> PropertyUnlockCondition;  // 1 all owned, 2 all at star 3, 3 all at star 6
    std::vector<std::string> PropertyIntroduction_TxLocalize;
    std::vector<int> Value, PropertySuffix, RelicsEffectType;
    std::string RelicsParticleSystem;  // without the grade from 1 to 3 at its end
});

// The tabs of the relic collection.
CONFIG_TABLE(RelicsTypeConfig, {
    int ID;
    std::string Name_TxLocalize, IconPath;
});

// Where players find relics. Both texts are localisation terms.
CONFIG_TABLE(RelicsDropTypeConfig, {
    std::string RelicsDropTypeID;
    std::string RelicsDropTypeName, RelicsDropTypeIntro;
});

// The price for raising a relic: three materials by level (-1: none), then its own pieces by star, and other
// pieces for the last star.
CONFIG_TABLE(RelicsUpgradeConfig, {
    std::string RelicsID;
    std::vector<int> Type1;
    std::vector<std::string> config1;
    std::vector<int> Num;
    std::vector<int> Type2;
    std::vector<std::string> config2;
    std::vector<int> Num2;
    std::vector<int> Type3;
    std::vector<std::string> config3;
    std::vector<int> Num3;
    std::vector<int> Type4;
    std::vector<std::string> config4;
    std::vector<int> Num4;
    std::vector<int> Type5;
    std::vector<std::string> config5;
    std::vector<int> Num5;
});

// Pools from which relics are drawn. The server draws.
CONFIG_TABLE(RelicsPoolConfig, {
    int ChildPool;  // ParentPool × 10 + rarity
    int ParentPool;
    std::string ParentPoolName;
    std::string ParentPoolSprite;  // icon and background, with ";" between
    KEY_OF(MaterialConfig) int CostMaterialType;
    std::string CostMaterialConfig;
    int CostMaterialNum, GetScore;
    std::vector<int> Type;
    KEY_OF(RelicsConfig) std::vector<std::string> Config;
    std::vector<int> Num, Weight, PartType;
    std::vector<std::string> PartConfig;
    std::vector<int> PartNum, PartWeight;
    std::vector<std::string> GuaranteedConfig;
    int GuaranteedTime;
    std::string RuleName;
    std::vector<std::string> Probability;  // as shown
});

}  // namespace vobrk
