#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(TalentConfig, {
    int ID;
    int Level;
    std::vector<std::string> PropertyAddition;
    int LevelLimit;
    std::vector<int> NeedTalent, NeedTalentLevel, OrLength, ConflictTalent;
    std::vector<std::string> LimitCharacter;
    std::string SpritePath, Name_TxLocalize;
    std::vector<std::string> Introduce_TxLocalize;
});

CONFIG_TABLE(TalentLevelConfig, {
    int Level;
    int Exp;
});

CONFIG_TABLE(TalentPageConfig, {
    int ID;
    std::vector<int> TalentID;
    int Type;
    std::string SpritePath, LineSpritePath;
    std::vector<std::string> TalentSpritePath;
    std::string Name_TxLocalize, Introduce_TxLocalize;
});

CONFIG_TABLE(NewTalentLevelConfig, {
    int Level;
    std::vector<int> Moneytype, Config;
});

CONFIG_TABLE(PropertyStrengthenConfig, {
    int ID;
    std::vector<std::string> PropertyAdditionConfig;
    std::string Tips_TxLocalize;
});

CONFIG_TABLE(PropertyLevelIntroduceConfig, {
    std::string ID;
    std::string LevelIntroduce_TxLocalize;
});

}  // namespace vobrk
