#pragma once
#include "game/config/Table.h"

namespace vobrk {

// The pages of each fund, in order.
CONFIG_TABLE(FundGiftInfoConfig, {
    int ID;
    int FundID;
    std::string Name_TxLocalize;
    int ToggleIndex;  // page, from 1
    KEY_OF(GiftpackConfig) int GiftID;
    std::string FundMultipleBG;
    KEY_OF(MaterialConfig) std::vector<int> FundBuyGetItem;
    std::vector<int> FundBuyGetItemNum;
    KEY_OF(MaterialConfig) std::vector<int> FundCumulativeGetItem;
    std::vector<std::string> FundCumulativeGetItemNum;  // as texts
    std::string FundBoxBG;
    std::vector<int> FundLevelRange;
});

// Rewards of a fund's pages. Everybody gets the common one, and buyers also get the special ones.
CONFIG_TABLE(FundGiftConfig, {
    int ID;
    int FundID, Level, ToggleIndex;
    int CommonType;
    REWARD_OF(CommonType) std::string CommonConfig;
    int CommonNum;
    std::vector<int> SpecialType;
    REWARD_OF(SpecialType) std::vector<std::string> SpecialConfig;
    std::vector<int> SpecialNum;
});

// Rewards for the number of days on which a player bought something.
CONFIG_TABLE(NewFirstRechargeLoginRewardConfig, {
    int ID;           // day
    int RewardLevel;  // stage, from 1
    std::vector<int> RewardType;
    REWARD_OF(RewardType) std::vector<std::string> RewardConfig;
    std::vector<int> RewardNum;
});

// Posters that appear after the login.
CONFIG_TABLE(LogInPosterConfig, {
    std::string ID;
    std::string posterBG, postercharacterImg;
    KEY_OF(GiftpackConfig) int giftPackID;
    int showType;                     // 0 buys the pack; 1 war token, 2 trails, 3 a target by ID
    std::vector<int> hunterLevelReq;  // least and most; anything else: for all players
    std::string Name_TxLocalize, tips_TxLocalize, titleName_TxLocalize, Discount_TxLocalize;
});

}  // namespace vobrk
