#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(FundGiftConfig, {
    int ID;
    int FundID, Level, ToggleIndex, CommonType;
    std::string CommonConfig;
    int CommonNum;
    std::vector<int> SpecialType;
    std::vector<std::string> SpecialConfig;
    std::vector<int> SpecialNum;
});

CONFIG_TABLE(FundGiftInfoConfig, {
    int ID;
    int FundID;
    std::string Name_TxLocalize;
    int ToggleIndex, GiftID;
    std::string FundMultipleBG;
    std::vector<int> FundBuyGetItem, FundBuyGetItemNum, FundCumulativeGetItem;
    std::vector<std::string> FundCumulativeGetItemNum;
    std::string FundBoxBG;
    std::vector<int> FundLevelRange;
});

CONFIG_TABLE(NewFirstRechargeLoginRewardConfig, {
    int ID;
    int RewardLevel;
    std::vector<int> RewardType;
    std::vector<std::string> RewardConfig;
    std::vector<int> RewardNum;
});

CONFIG_TABLE(LogInPosterConfig, {
    std::string ID;
    std::string posterBG, postercharacterImg;
    int giftPackID, showType;
    std::vector<int> hunterLevelReq;
    std::string Name_TxLocalize, tips_TxLocalize, titleName_TxLocalize, Discount_TxLocalize;
});

}  // namespace vobrk
