#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(WeaponConfig, {
    std::string WeaponName;
    std::string PrefabName, SkillHolder, Sprite, Name_TxLocalize;
    int Rarity;
    std::vector<std::string> BaseCard;
    std::string Introduce_TxLocalize;
});

CONFIG_TABLE(BottleConfig, {
    std::string ID;
    std::string PrefabName, ClassName;
    std::vector<int> AddBlood;
    std::vector<std::string> AddBuffSkill, Skill;
    std::string SpritePath, AnimatorPath;
    std::vector<std::string> EffectArray;
    int ExtraSceneNum, UseLimit;
    std::string Sprite, Name_TxLocalize;
    int Rarity;
    std::string Introduce_TxLocalize;
    int IsAutoPickUp;
});

}  // namespace vobrk
