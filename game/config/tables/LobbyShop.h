#pragma once
#include <map>
#include <optional>

#include "game/config/Table.h"
#include "game/config/UnlockItem.h"

namespace vobrk {

// The tabs of the lobby's store. The server fills the slots.
CONFIG_TABLE(OutsideShopConfig, {
    std::string ID;
    KEY_OF(OutsideShopItemConfig) std::vector<int> OutsideShopItemConfig;
    int RefreshTimeType;
    int RefreshTimeNum;  // how often a player can pay for a refresh, each time at another price
    KEY_OF(MaterialConfig) std::vector<int> RefreshTimeNumCostType;
    std::vector<int> RefreshTimeNumCostNum;
    std::string Name_TxLocalize;
    KEY_OF(MaterialConfig) int CostMaterial1;  // balances shown above
    KEY_OF(MaterialConfig) int CostMaterial2;
    std::string Icon, LightIcon;
});

// What an account must have unlocked to see this store. Nothing: everybody sees it.
inline std::optional<UnlockItem> OpensWith(const OutsideShopConfigRow& store) {
    static const std::map<std::string_view, UnlockItem> items = {{"ForgingShop", UnlockItem::ForgingWeapon},
                                                                 {"FactorShop", UnlockItem::FactorNpc},
                                                                 {"DeepDarkShop", UnlockItem::EndlessMap},
                                                                 // also needs cards, which takes even longer
                                                                 {"BattlefieldShop", UnlockItem::EndlessMap}};
    const auto item = items.find(store.ID);
    return item == items.end() ? std::nullopt : std::optional(item->second);
}

// Its slots. Read by the server only.
CONFIG_TABLE(OutsideShopItemConfig, {
    int ID;
    int RefreshTime;
    std::vector<int> Probability;
    KEY_OF(MaterialConfig) std::vector<int> CostType;
    std::vector<int> CostNum, GetType;
    REWARD_OF(GetType) std::vector<std::string> GetConfig;
    std::vector<int> GetNum, ExpelType;
    int MostAWeek;  // 0: as often as the store offers it
});

}  // namespace vobrk
