#pragma once
#include "game/config/Table.h"

namespace vobrk {

// The tabs of the activity hub, by position.
CONFIG_TABLE(HuntingActivitySortConfig, {
    int Index;
    std::vector<int> ViewIndex;  // the pages below it
    std::vector<std::string> Name_TxLocalize;
    std::string Title_TxLocalize;
});

// Seasons of the flip cards, from 1 without gaps.
CONFIG_TABLE(TurnActivityConfig, {
    int ID;
    KEY_OF(MaterialConfig) std::vector<int> ActivityMaterial;  // balances shown above
    KEY_OF(GiftpackConfig) std::vector<int> GiftpackID;
    std::string Name_TxLocalize, Introduce_TxLocalize;
    std::vector<int> MaterialClear;
    std::string LobbyShortcutIcon;
    std::string LobbyShortcutIconName;  // a localisation term
    std::string TitlePicName;
});

// Pages of the flip cards, from 0 without gaps, season by season.
CONFIG_TABLE(FlipCardTurnConfig, {
    int ID;
    int Page;  // order in the season
    int Season;
    KEY_OF(MaterialConfig) int CostType;
    int CostNum, CardNumTotal;
    std::vector<int> ItemRewardType;
    REWARD_OF(ItemRewardType) std::vector<std::string> ItemRewardConfig;
    std::vector<int> ItemRewardNum;
    std::vector<int> RewardType;
    REWARD_OF(RewardType) std::vector<std::string> RewardConfig;
    std::vector<int> RewardNum;
    std::vector<int> AllRewardType;
    REWARD_OF(AllRewardType) std::vector<std::string> AllRewardConfig;
    std::vector<int> AllRewardNum;
    std::string BigPicName;  // the first page of a season has them for all its pages
    std::string PromotionalPoster;
});

// Tasks of the seven-day fire book.
CONFIG_TABLE(FireBookConfig, {
    int ID;
    int Day;  // 1 to 7
    int totalNum;
    int RewardValue;  // honour
    KEY_OF(NewTreasureConfig) int BoxID;
    int MultiTaskId;  // what counts: a daily task, or something done in the town (Deeds.h)
    int CheckType;    // where its button leads
    std::string Name_TxLocalize;
});

// Tasks for players who invite others, and for those who were invited.
CONFIG_TABLE(InviteConfig, {
    int ID;
    int Level;  // stage of the slot
    int Index;  // slot, from 1
    int target;
    int InviteType;  // 0: for the player who invites; 1: for the invited player
    KEY_OF(NewTreasureConfig) int BoxID;
    std::string Name_TxLocalize;
});

// Rewards for drawing often, and a last one for having all of them.
CONFIG_TABLE(NewPlayerRevelConfig, {
    int RevelType;  // 1 cards, 2 sigils, 3 relics
    std::vector<int> DrawNumRequired;
    std::vector<int> RewardType;
    REWARD_OF(RewardType) std::vector<std::string> RewardConfig;
    std::vector<int> RewardNum;
    std::vector<int> FinishRewardType;
    REWARD_OF(FinishRewardType) std::vector<std::string> FinishRewardConfig;
    std::vector<int> FinishRewardNum;
});

}  // namespace vobrk
