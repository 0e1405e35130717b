#pragma once
#include "game/config/Table.h"

namespace vobrk {

// Talents of a season. A row's place is also the place of its button.
CONFIG_TABLE(SeasonTalentConfig, {
    int ID;
    std::vector<int> LineNum;  // lines on the page that light up with it
    int Level;                 // the highest level
    KEY_OF(PropertyAdditionConfig) std::vector<std::string> PropertyAddition;  // what each level adds
    int LevelLimit;
    KEY_OF(SeasonTalentConfig) std::vector<int> NeedTalent;
    std::vector<int> TeamAddSeasonScoreType;  // by level. 0: once; 1: for each other player of the team
    std::vector<int> TeamAddSeasonScorePercent, NeedTalentLevel;
    std::vector<int> OrLength;  // where groups of NeedTalent begin; one group is enough
    KEY_OF(SeasonTalentConfig) std::vector<int> ConflictTalent;
    std::vector<std::string> LimitCharacter;
    std::string SpritePath;
    int TalentCostNum;
    int TalentType;  // tier, 1 to 3
    std::string Name_TxLocalize;
    std::vector<std::string> Introduce_TxLocalize;
});

// Not used yet.
CONFIG_TABLE(SeasonTalentPageConfig, {
    int ID;
    KEY_OF(SeasonTalentConfig) std::vector<int> TalentID;
    int Type;
    std::string SpritePath, LineSpritePath;
    std::vector<std::string> TalentSpritePath;
    std::string Name_TxLocalize, Introduce_TxLocalize;
});

}  // namespace vobrk
