#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(PetConfig, {
    std::string ID;
    std::string SkillConfig;
    int TallestLevel;
    std::vector<int> JewelOrder;
    std::string HeadPath, PetSpritePath, AnimatorPath;
    int MoneyType, UnlockNeedNum;
    std::string SkillHeadSpritePath;
    std::vector<std::string> SkillSpritePath;
    std::vector<int> SkillType, SkillUnlock;
    std::vector<std::string> SkillName_TxLocalize;
    std::string SkillIntroduce_TxLocalize, Name_TxLocalize, TypeName_TxLocalize, Introduce_TxLocalize;
});

CONFIG_TABLE(PetLevelConfig, {
    std::string ID;
    std::vector<int> Type, Num;
});

CONFIG_TABLE(PetStarLevelConfig, {
    std::string ID;
    std::vector<int> Type, Num;
});

CONFIG_TABLE(PetAdditionConfig, {
    std::string ID;
    std::string PropertyAddition, PetAddition;
    std::vector<int> SkillType;
    std::vector<std::string> SkillSpritePath, SkillName_TxLocalize, SkillEffect_TxLocalize;
});

CONFIG_TABLE(PetSigilConfig, {
    int ID;
    int Type, Rarity;
    std::string UISprite;
    std::vector<std::string> PlayerCard, PetCard;
    std::string Name_TxLocalize, Introduction_TxLocalize;
    int Probability, ForgeNum, ForgeTarget;
    bool CanExchange;
});

}  // namespace vobrk
