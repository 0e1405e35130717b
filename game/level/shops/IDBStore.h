#pragma once
#include <array>
#include <vector>

#include "engine/base/Kept.h"
#include "engine/base/OrderedMap.h"

namespace vobrk {

class PropertyHolder;
struct ShopRefreshableConfigRow;

// One player's store. It offers three cards, and draws others for gold.
struct IDBStoreData {
    const ShopRefreshableConfigRow* config;
    std::array<int, 3> storeCardIndexInShopRow{};  // places in its lists
    std::array<bool, 3> storePurchased{};          // since the last refresh
    int storeRefreshTimes = -1;

    int RefreshCost() const;  // 0 for the first time, then more and more
};

// The stores of a level that has a row in ShopRefreshableConfig. There players can also refine the cards they
// hold, which may fail. Everything comes by text commands.
class IDBStore {
public:
    enum Action { Refresh, Buy, Upgrade };  // as commands number them

    struct GoodsGroup {  // the cards of one rarity
        int RarityId;
        std::vector<int> IndexInShopRow;
        std::vector<int> ItemProbability;
    };

    const ShopRefreshableConfigRow* idbStoreConfig = nullptr;  // null: this level has no stores
    std::vector<GoodsGroup> idbStoreGoodsGroup;
    OrderedMap<int, IDBStoreData> idbStoreDataDic;  // by the player's number, from their first refresh on

    void IDBStoreInit();  // when the level begins
    void GetIDBShopGoods(PropertyHolder& holder);
    void BuyIDBShopGoods(PropertyHolder& holder, int index);
    void IDBUpgradeCard(PropertyHolder& holder, int pickUpCardIndex);
};

inline Kept<IDBStore> idbStore{Lifetime::Scene};

}  // namespace vobrk
