#pragma once
#include <algorithm>

#include "game/config/Table.h"

namespace vobrk {

// Everything that is sold for real money or given as a pack. The server decides who may buy it and how often.
CONFIG_TABLE(GiftpackConfig, {
    int ID;
    std::vector<int> Type;
    REWARD_OF(Type) std::vector<std::string> Config;
    std::vector<int> Num;
    int Price;       // in hundredths; 0: free
    int ColumnType;  // page of the store, from 1
    int GiftPackIndex, GiftPackType, IsRefresh;
    std::vector<int> RefreshType, RefreshExpendNum;
    int PayNum;
    std::string GiftPackBGPath;
    std::string GiftPackIconPath;  // sprite, then ";" and its scale or a badge
    std::string Discount_TxLocalize, DetailsIconPath, DetailsBGPath, Name_TxLocalize;
    int GiftPackUIType;  // tab of the page
    int GiftPackBorderType;
    std::string GiftName;  // the product's name for the payment
});

// How many vouchers a pack costs. A voucher is worth a hundred, and everything that isn't free costs at least
// one.
inline int VouchersFor(const GiftpackConfigRow& pack) {
    return pack.Price > 0 ? std::max(pack.Price / 100, 1) : 0;
}

// Offers that the lobby shows for a while.
CONFIG_TABLE(GiftPackRecommendConfig, {
    int ID;
    KEY_OF(GiftpackConfig) std::vector<int> GiftpackID;
    KEY_OF(NewTreasureConfig) std::vector<int> FreeGiftpack;  // boxes that come with the packs of a chain
    int LiveTime;                                             // days, counted from reaching that level
    int GiftpackType;                                         // 1 several in order, 2 one, 3 a chain
    int PushLevel;                                            // hunter level at which it opens by itself
    std::string IconPath;
    std::string BGPath;  // picture; for a chain a set of relics
    std::string IconName_TxLocalize, Introduce_TxLocalize;
});

// Slots of the store that can be refreshed, once for each RefreshType.
CONFIG_TABLE(GiftPackRefreshConfig, {
    std::string ID;
    std::vector<int> RefreshType, RefreshExpendNum, RefreshGiftList;
});

// Read by the server only.
CONFIG_TABLE(GiftpackRandomRuleConfig, {
    int ID;
    int Day, Level;
    std::vector<int> Probability, Rules, RulesProbability;
});

// Read by the server only.
CONFIG_TABLE(GiftpackRebateConfig, {
    int ID;
    std::vector<int> Type;
    REWARD_OF(Type) std::vector<std::string> Config;
    std::vector<int> Num;
    std::string GiftPackIconPath, Name_TxLocalize;
});

}  // namespace vobrk
