#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(ShopConfig, {
    std::string ID;
    std::vector<int> Type;
    std::vector<std::string> ItemId;
    std::vector<int> ItemProbability, Price, Num;
    std::vector<bool> IsRandomItem;
    std::vector<int> Type2;
    std::vector<std::string> ItemId2;
    std::vector<int> Price2, Probability;
    std::string Name_TxLocalize;
});

CONFIG_TABLE(ShopRandomConfig, {
    std::string ID;
    std::vector<std::string> ShopConfig;
    std::vector<int> Probability;
});

CONFIG_TABLE(ShopRefreshableConfig, {
    std::string ID;
    std::vector<int> ItemType;
    std::vector<std::string> ItemId;
    std::vector<int> ItemRarity, Price, ItemProbability, RefreshRarity, RarityProbability;
    int RefreshCost;
    std::vector<int> RefreshCostAddedTimes, RefreshCostAdded;
});

CONFIG_TABLE(CheapConfig, {
    std::string ID;
    std::vector<int> Type;
    int ReduceType, ReduceNum;
});

CONFIG_TABLE(PayConfig, {
    std::string ID;
    std::vector<int> NeedType, NeedNum;
    std::vector<std::string> Talk_TxLocalize, PaySound;
    std::vector<int> Type;
    std::vector<std::string> NeedItem;
});

CONFIG_TABLE(DollMachineConfig, {
    std::string ID;
    std::vector<int> Type;
    std::vector<std::string> ItemId;
    std::vector<int> Probability;
});

}  // namespace vobrk
