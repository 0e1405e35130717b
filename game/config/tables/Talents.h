#pragma once
#include "game/config/Table.h"

namespace vobrk {

// Talents of a character.
CONFIG_TABLE(TalentConfig, {
    int ID;
    int Level;                                                                 // the highest
    KEY_OF(PropertyAdditionConfig) std::vector<std::string> PropertyAddition;  // what each level adds
    int LevelLimit;  // points that must be spent before
    KEY_OF(TalentConfig) std::vector<int> NeedTalent;
    std::vector<int> NeedTalentLevel;
    std::vector<int> OrLength;  // where groups of NeedTalent begin, of which one is enough
    KEY_OF(TalentConfig) std::vector<int> ConflictTalent;
    std::vector<std::string> LimitCharacter;
    std::string SpritePath, Name_TxLocalize;
    std::vector<std::string> Introduce_TxLocalize;
});

// Pages of talents, in the order of their slots.
CONFIG_TABLE(TalentPageConfig, {
    int ID;
    KEY_OF(TalentConfig) std::vector<int> TalentID;
    int Type;  // the points it takes: 0 the talent level, else the normal one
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

// Experience from each talent level to the next, by position.
CONFIG_TABLE(TalentLevelConfig, {
    int Level;
    int Exp;
});

// What a property point adds.
CONFIG_TABLE(PropertyStrengthenConfig, {
    int ID;  // 10000 × (character + 1) + property: health, shield, attack, speed, dodge
    KEY_OF(PropertyAdditionConfig) std::vector<std::string> PropertyAdditionConfig;
    std::string Tips_TxLocalize;
});

// Read by nothing so far.
CONFIG_TABLE(PropertyLevelIntroduceConfig, {
    std::string ID;
    std::string LevelIntroduce_TxLocalize;
});

}  // namespace vobrk
