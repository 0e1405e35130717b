#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(SeasonTalentConfig, {
    int ID;
    std::vector<int> LineNum;
    int Level;
    std::vector<std::string> PropertyAddition;
    int LevelLimit;
    std::vector<int> NeedTalent, TeamAddSeasonScoreType, TeamAddSeasonScorePercent, NeedTalentLevel, OrLength,
        ConflictTalent;
    std::vector<std::string> LimitCharacter;
    std::string SpritePath;
    int TalentCostNum, TalentType;
    std::string Name_TxLocalize;
    std::vector<std::string> Introduce_TxLocalize;
});

CONFIG_TABLE(SeasonTalentPageConfig, {
    int ID;
    std::vector<int> TalentID;
    int Type;
    std::string SpritePath, LineSpritePath;
    std::vector<std::string> TalentSpritePath;
    std::string Name_TxLocalize, Introduce_TxLocalize;
});

}  // namespace vobrk
