#pragma once
#include "game/config/Table.h"

namespace vobrk {

// Talents of a hero.
CONFIG_TABLE(TalentConfig, {
    int ID;
    int Level;                                                                 // the highest level
    KEY_OF(PropertyAdditionConfig) std::vector<std::string> PropertyAddition;  // what each level adds
    int LevelLimit;  // points that a player must have spent before
    KEY_OF(TalentConfig) std::vector<int> NeedTalent;
    std::vector<int> NeedTalentLevel;
    std::vector<int> OrLength;  // where groups of NeedTalent begin; one group is enough
    KEY_OF(TalentConfig) std::vector<int> ConflictTalent;
    std::vector<std::string> LimitCharacter;
    std::string SpritePath, Name_TxLocalize;
    std::vector<std::string> Introduce_TxLocalize;
});

// Pages of talents, in the order of their slots.
CONFIG_TABLE(TalentPageConfig, {
    int ID;
    KEY_OF(TalentConfig) std::vector<int> TalentID;
    int Type;  // the points that it costs. 0: of the talent level; otherwise normal ones
    std::string SpritePath, LineSpritePath;
    std::vector<std::string> TalentSpritePath;  // background, icon
    std::string Name_TxLocalize, Introduce_TxLocalize;
});

// The price of the next talent level.
CONFIG_TABLE(NewTalentLevelConfig, {
    int Level;  // 10000 × (character + 1) + 1000 × page type + level
    KEY_OF(MaterialConfig) std::vector<int> Moneytype;
    std::vector<int> Config;  // amounts
});

// Experience needed from each talent level to the next, by position.
CONFIG_TABLE(TalentLevelConfig, {
    int Level;
    int Exp;
});

// What each property point adds.
CONFIG_TABLE(PropertyStrengthenConfig, {
    int ID;  // 10000 × (character + 1) + property: health, shield, attack, speed, dodge
    KEY_OF(PropertyAdditionConfig) std::vector<std::string> PropertyAdditionConfig;
    std::string Tips_TxLocalize;
});

// Not used yet.
CONFIG_TABLE(PropertyLevelIntroduceConfig, {
    std::string ID;
    std::string LevelIntroduce_TxLocalize;
});

}  // namespace vobrk
