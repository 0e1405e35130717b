#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(OutsideShopConfig, {
    std::string ID;
    std::vector<int> OutsideShopItemConfig;
    int RefreshTimeType, RefreshTimeNum;
    std::vector<int> RefreshTimeNumCostType, RefreshTimeNumCostNum;
    std::string Name_TxLocalize;
    int CostMaterial1, CostMaterial2;
    std::string Icon, LightIcon;
});

CONFIG_TABLE(OutsideShopItemConfig, {
    int ID;
    int RefreshTime;
    std::vector<int> Probability, CostType, CostNum, GetType;
    std::vector<std::string> GetConfig;
    std::vector<int> GetNum, ExpelType;
});

}  // namespace vobrk
