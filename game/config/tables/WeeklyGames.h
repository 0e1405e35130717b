#pragma once
#include "game/config/Table.h"

namespace vobrk {

// The week's games. The ID says which game it is: 1 gold miner, 2 and 3 turntables, 4 light-up picture.
CONFIG_TABLE(WeeklyActivityConfig, {
    int ID;
    int ActivityType;
    std::vector<int> TaskProgress;  // experience for each box
    KEY_OF(NewTreasureConfig) std::vector<int> TaskProgressBox;
    KEY_OF(MaterialConfig) std::vector<int> ActivityMaterial;  // balances shown above
    KEY_OF(GiftpackConfig) std::vector<int> GiftpackID;
    std::string TaskExpSprite;
    std::string TaskExpName;  // localisation terms, as LobbyShortcutIconName
    std::string LobbySwiperSprite;
    int IsSwiper;
    std::string Name_TxLocalize, Introduce_TxLocalize;
    std::vector<int> MaterialClear;
    std::string LobbyShortcutIcon, LobbyShortcutIconName, TitlePicName;
    int TaskComboType;
});

// Levels of the gold miner.
CONFIG_TABLE(WeeklyGoldMinerConfig, {
    int Level;
    KEY_OF(MaterialConfig) std::vector<int> CostType;  // the first is the price of a dig
    std::vector<int> CostNum;
    int OreNumTotal;
    std::vector<int> OreType;  // one for each big reward, then -1
    std::vector<int> OreWeight, OreNum;
    KEY_OF(MaterialConfig) std::vector<int> RewardType;
    std::vector<std::string> RewardConfig;
    std::vector<int> RewardNum, LevelRewardType;
    std::vector<std::string> LevelRewardConfig;
    std::vector<int> LevelRewardNum, BigRewardRarity;
});

// The turntables. The server decides where they stop.
CONFIG_TABLE(WeeklyRollConfig, {
    int Index;
    KEY_OF(MaterialConfig) int CostType;
    std::vector<int> CostNum;  // for each of the two buttons
    std::vector<int> ExtractNum, ScoreAdd;
    std::vector<std::string> BtnLanguage;  // localisation terms of the buttons
    std::vector<int> RewardWeight;
    std::vector<int> RewardType;
    REWARD_OF(RewardType) std::vector<std::string> RewardConfig;
    std::vector<int> RewardNum, RewardBG;
    std::vector<int> Score;  // these scores bring rewards; from the fifth on they repeat
    std::vector<int> ScoreRewardType;
    REWARD_OF(ScoreRewardType) std::vector<std::string> ScoreRewardConfig;
    std::vector<int> ScoreRewardNum, ScoreRewardBG, RewardScoreAdd;
});

// Pages of the light-up picture, from 0 in order.
CONFIG_TABLE(WeeklyCardTurnConfig, {
    int Page;
    KEY_OF(MaterialConfig) int CostType;
    int CostNum, CardNumTotal;
    std::vector<int> RewardType;  // for each line of cards
    REWARD_OF(RewardType) std::vector<std::string> RewardConfig;
    std::vector<int> RewardNum, BigRewardRarity;
    std::string BigPicName, PicTitleImgName;
    std::string PicTitleName;  // as shown
});

}  // namespace vobrk
