#pragma once
#include "game/config/Table.h"

namespace vobrk {

// The tabs of the lobby's store. The server fills the slots.
CONFIG_TABLE(OutsideShopConfig, {
    std::string ID;
    KEY_OF(OutsideShopItemConfig) std::vector<int> OutsideShopItemConfig;
    int RefreshTimeType;
    int RefreshTimeNum;  // refreshes that are paid for, each with its price
    KEY_OF(MaterialConfig) std::vector<int> RefreshTimeNumCostType;
    std::vector<int> RefreshTimeNumCostNum;
    std::string Name_TxLocalize;
    KEY_OF(MaterialConfig) int CostMaterial1;  // balances shown above
    KEY_OF(MaterialConfig) int CostMaterial2;
    std::string Icon, LightIcon;
});

// Its slots. Read by the server only.
CONFIG_TABLE(OutsideShopItemConfig, {
    int ID;
    int RefreshTime;
    std::vector<int> Probability, CostType, CostNum, GetType;
    std::vector<std::string> GetConfig;
    std::vector<int> GetNum, ExpelType;
});

}  // namespace vobrk
