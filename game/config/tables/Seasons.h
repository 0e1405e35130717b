#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(SeasonConfig, {
    int ID;
    std::vector<int> BattlePassID;
    int Exp;
    std::vector<int> ExpLimitPerWeek, Task;
    std::vector<std::string> BattlePassRelicsImg, BattlePassRelicsName, BattlePassRelicsIntro,
        BattlePassRelicsEffect;
    float VIPExtraExp;
    std::vector<std::string> VIPImage, VIPIntroduce;
    int VIPGiftpackID;
});

CONFIG_TABLE(SeasonLogoConfig, {
    int ID;
    std::string IconPath;
    int IconType;
});

CONFIG_TABLE(SeasonRankRewardConfig, {
    std::vector<int> RankRange;
    std::vector<int> RewardType;
    std::vector<std::string> RewardConfig;
    std::vector<int> RewardNum;
});

}  // namespace vobrk
