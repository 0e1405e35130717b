#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(WeeklyActivityConfig, {
    int ID;
    int ActivityType;
    std::vector<int> TaskProgress, TaskProgressBox, ActivityMaterial, GiftpackID;
    std::string TaskExpSprite, TaskExpName, LobbySwiperSprite;
    int IsSwiper;
    std::string Name_TxLocalize, Introduce_TxLocalize;
    std::vector<int> MaterialClear;
    std::string LobbyShortcutIcon, LobbyShortcutIconName, TitlePicName;
    int TaskComboType;
});

CONFIG_TABLE(WeeklyRollConfig, {
    int Index;
    int CostType;
    std::vector<int> CostNum, ExtractNum, ScoreAdd;
    std::vector<std::string> BtnLanguage;
    std::vector<int> RewardWeight, RewardType;
    std::vector<std::string> RewardConfig;
    std::vector<int> RewardNum, RewardBG, Score, ScoreRewardType;
    std::vector<std::string> ScoreRewardConfig;
    std::vector<int> ScoreRewardNum, ScoreRewardBG, RewardScoreAdd;
});

CONFIG_TABLE(WeeklyCardTurnConfig, {
    int Page;
    int CostType, CostNum, CardNumTotal;
    std::vector<int> RewardType;
    std::vector<std::string> RewardConfig;
    std::vector<int> RewardNum, BigRewardRarity;
    std::string BigPicName, PicTitleImgName, PicTitleName;
});

CONFIG_TABLE(FlipCardTurnConfig, {
    int ID;
    int Page, Season, CostType, CostNum, CardNumTotal;
    std::vector<int> ItemRewardType;
    std::vector<std::string> ItemRewardConfig;
    std::vector<int> ItemRewardNum, RewardType;
    std::vector<std::string> RewardConfig;
    std::vector<int> RewardNum, AllRewardType;
    std::vector<std::string> AllRewardConfig;
    std::vector<int> AllRewardNum;
    std::string BigPicName, PromotionalPoster;
});

CONFIG_TABLE(WeeklyGoldMinerConfig, {
    int Level;
    std::vector<int> CostType, CostNum;
    int OreNumTotal;
    std::vector<int> OreType, OreWeight, OreNum, RewardType;
    std::vector<std::string> RewardConfig;
    std::vector<int> RewardNum, LevelRewardType;
    std::vector<std::string> LevelRewardConfig;
    std::vector<int> LevelRewardNum, BigRewardRarity;
});

}  // namespace vobrk
