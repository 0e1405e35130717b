#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(GiftpackConfig, {
    int ID;
    std::vector<int> Type;
    std::vector<std::string> Config;
    std::vector<int> Num;
    int Price, ColumnType, GiftPackIndex, GiftPackType, IsRefresh;
    std::vector<int> RefreshType, RefreshExpendNum;
    int PayNum;
    std::string GiftPackBGPath, GiftPackIconPath, Discount_TxLocalize, DetailsIconPath, DetailsBGPath,
        Name_TxLocalize;
    int GiftPackUIType, GiftPackBorderType;
    std::string GiftName;
});

CONFIG_TABLE(GiftpackRandomRuleConfig, {
    int ID;
    int Day, Level;
    std::vector<int> Probability, Rules, RulesProbability;
});

CONFIG_TABLE(GiftpackRebateConfig, {
    int ID;
    std::vector<int> Type;
    std::vector<std::string> Config;
    std::vector<int> Num;
    std::string GiftPackIconPath, Name_TxLocalize;
});

CONFIG_TABLE(GiftPackRecommendConfig, {
    int ID;
    std::vector<int> GiftpackID, FreeGiftpack;
    int LiveTime, GiftpackType, PushLevel;
    std::string IconPath, BGPath, IconName_TxLocalize, Introduce_TxLocalize;
});

CONFIG_TABLE(GiftPackRefreshConfig, {
    std::string ID;
    std::vector<int> RefreshType, RefreshExpendNum, RefreshGiftList;
});

}  // namespace vobrk
