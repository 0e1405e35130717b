#pragma once
#include "game/config/Table.h"

namespace vobrk {

// Seasons. "BattlePassRelics" are the pages that present relics, and "VIP" is the privilege card.
CONFIG_TABLE(SeasonConfig, {
    int ID;
    KEY_OF(SeasonBattlePassConfig) std::vector<int> BattlePassID;  // stages in order
    int Exp;                                                       // for one level
    std::vector<int> ExpLimitPerWeek;                              // for the current pass, for earlier ones
    KEY_OF(DailyTaskConfig) std::vector<int> Task;
    std::vector<std::string> BattlePassRelicsImg, BattlePassRelicsName, BattlePassRelicsIntro,
        BattlePassRelicsEffect;
    float VIPExtraExp;  // 0.1 means a tenth more
    std::vector<std::string> VIPImage, VIPIntroduce;
    KEY_OF(GiftpackConfig) int VIPGiftpackID;
});

// Emblems of teams.
CONFIG_TABLE(SeasonLogoConfig, {
    int ID;
    std::string IconPath;
    int IconType;  // 0 frame, 1 emblem
});

// Rewards of the team ranking. The first row whose range fits counts.
CONFIG_TABLE(SeasonRankRewardConfig, {
    std::vector<int> RankRange;  // best, worst
    std::vector<int> RewardType;
    REWARD_OF(RewardType) std::vector<std::string> RewardConfig;
    std::vector<int> RewardNum;
});

}  // namespace vobrk
