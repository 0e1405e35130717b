#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(PlayerLevelConfig, {
    int ID;
    std::string RewardSpritePath;
    int RewardType;
    std::string RewardItemStr;
    int RewardItemInt;
    std::string RewardIntroduceName_TxLocalize, RewardIntroduce_TxLocalize;
});

CONFIG_TABLE(PlayerLevelTitleConfig, {
    int ID;
    std::string Name_TxLocalize;
    int Color;
    std::string IconSprite;
});

CONFIG_TABLE(NewHunterConfig, {
    int ID;
    std::vector<std::string> IconBgSprite;
    std::string Name_TxLocalize;
    int NewTreasureConfig;
    std::vector<std::string> NewHunterItemConfig;
    std::vector<int> UnlockItemConfig;
    std::vector<std::string> UnlockName_TxLocalize;
});

CONFIG_TABLE(NewHunterItemConfig, {
    std::string ID;
    std::string Name_TxLocalize;
    int CheckType;
    std::vector<int> TotalGameType, Level;
    int RoleType, StarLevel, RoleType2, TalentLevel, TotalEveryDayMissionFinishNum, TotalGetCardNum,
        AstrolabeLevel, OwnRoleNum, AtLeastSkinNum;
});

}  // namespace vobrk
