#pragma once
#include "game/config/Table.h"

namespace vobrk {

// Hunter ranks, from 1 without gaps.
CONFIG_TABLE(NewHunterConfig, {
    int ID;
    std::vector<std::string> IconBgSprite;  // badge, number
    std::string Name_TxLocalize;
    KEY_OF(NewTreasureConfig) int NewTreasureConfig;
    KEY_OF(NewHunterItemConfig) std::vector<std::string> NewHunterItemConfig;
    KEY_OF(UnlockItemConfig) std::vector<int> UnlockItemConfig;
    std::vector<std::string> UnlockName_TxLocalize;
});

// What a rank requires. Each kind of check reads the columns with its name.
CONFIG_TABLE(NewHunterItemConfig, {
    std::string ID;
    std::string Name_TxLocalize;
    // 0 progress, 1 stars, 2 talents, 3 tasks, 4 draws, 5 astrolabe, 6 characters, 7 deck, 8 skins
    int CheckType;
    std::vector<int> TotalGameType, Level;
    int RoleType;  // -1: any
    int StarLevel, RoleType2, TalentLevel, TotalEveryDayMissionFinishNum, TotalGetCardNum, AstrolabeLevel,
        OwnRoleNum, AtLeastSkinNum;
});

// Not used yet.
CONFIG_TABLE(PlayerLevelConfig, {
    int ID;
    std::string RewardSpritePath;
    int RewardType;
    std::string RewardItemStr;
    int RewardItemInt;
    std::string RewardIntroduceName_TxLocalize, RewardIntroduce_TxLocalize;
});

// Not used yet.
CONFIG_TABLE(PlayerLevelTitleConfig, {
    int ID;
    std::string Name_TxLocalize;
    int Color;
    std::string IconSprite;
});

}  // namespace vobrk
