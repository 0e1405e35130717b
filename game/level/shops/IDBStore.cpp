#include "game/level/shops/IDBStore.h"

#include <algorithm>

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Log.h"
#include "game/battle/Notices.h"
#include "game/battle/control/TextCommand.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/CardRewards.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/RunShops.h"
#include "game/core/EventName.h"
#include "game/core/Probability.h"
#include "game/core/Raise.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"

namespace vobrk {

namespace {

constexpr int UsualWeight = 10;

// "ACTION", or "ACTION_PLACE" with a place on offer or in the pack
void Obey(PropertyHolder& holder, const std::string& data) {
    const std::vector<std::string> parts = Split(data, '_');
    const int action = BaseTypeTranslate::ToInt(parts[0]);
    if (action == IDBStore::Refresh) return idbStore->GetIDBShopGoods(holder);
    if (parts.size() < 2) return;
    const int place = BaseTypeTranslate::ToInt(parts[1]);
    if (action == IDBStore::Buy) idbStore->BuyIDBShopGoods(holder, place);
    if (action == IDBStore::Upgrade) idbStore->IDBUpgradeCard(holder, place);
}
const TextCommand::Of registered{OtherMessageKeyValue::IDBStore, Obey};

}  // namespace

int IDBStoreData::RefreshCost() const {
    if (storeRefreshTimes < 0) return 0;
    int added = 0;
    for (size_t i = 0; i < config->RefreshCostAddedTimes.size(); i++) {
        if (storeRefreshTimes >= config->RefreshCostAddedTimes[i]) added = config->RefreshCostAdded.at(i);
    }
    return config->RefreshCost + added;
}

void IDBStore::IDBStoreInit() {
    const ShopRefreshableConfigRow* row =
        SceneName::IsIDB() ? ShopRefreshableConfig::Instance->TryGet(SceneName::current()) : nullptr;
    if (!row) return;
    idbStoreConfig = row;
    for (int i = 0; i < static_cast<int>(row->ItemType.size()); i++) {
        const int rarity = row->ItemRarity.at(i);
        if (row->ItemType[i] != static_cast<int>(ItemType::Card)) continue;
        if (std::ranges::find(row->RefreshRarity, rarity) == row->RefreshRarity.end()) continue;
        auto group = std::ranges::find(idbStoreGoodsGroup, rarity, &GoodsGroup::RarityId);
        if (group == idbStoreGoodsGroup.end())
            group = idbStoreGoodsGroup.insert(group, GoodsGroup{rarity, {}, {}});
        group->IndexInShopRow.push_back(i);
        group->ItemProbability.push_back(row->ItemProbability.empty() ? UsualWeight
                                                                      : row->ItemProbability.at(i));
    }
}

void IDBStore::GetIDBShopGoods(PropertyHolder& holder) {
    if (idbStoreGoodsGroup.empty()) return;
    const int player = holder.owner->id;
    if (!idbStoreDataDic.contains(player)) idbStoreDataDic.insert({player, {.config = idbStoreConfig}});
    IDBStoreData& store = idbStoreDataDic.find(player)->second;
    const int cost = store.RefreshCost();
    if (holder.money() < cost) return holder.Tell("金币不足");
    holder.SetMoney(holder.money() - cost);
    for (int& card : store.storeCardIndexInShopRow) {
        const GoodsGroup& group =
            idbStoreGoodsGroup.at(Utils::CalculateProbability(idbStoreConfig->RarityProbability, -1));
        card = group.IndexInShopRow[Utils::CalculateProbability(group.ItemProbability, -1)];
    }
    store.storePurchased = {};
    store.storeRefreshTimes++;
    Raise(EventName::RoomEvent::OnIDBStoreRefresh, &holder, &store);
    holder.Tell("刷新成功");
}

void IDBStore::BuyIDBShopGoods(PropertyHolder& holder, int index) {
    auto entry = idbStoreDataDic.find(holder.owner->id);
    if (entry == idbStoreDataDic.end() || index < 0 || index > 2) return;
    if (holder.isDead()) return holder.Tell("倒地状态下无法进行购买");
    IDBStoreData& store = entry->second;
    if (store.storePurchased[index]) return;
    const int card = store.storeCardIndexInShopRow[index];
    int reduced = 0, reducedPercent = 0;
    const int price = holder.ReduceNum(0, store.config->Price.at(card), reduced, reducedPercent);
    EquipmentManager& pack = *holder.equipmentManager;
    if (pack.PickUpCardNum() >= pack.PickUpCardMaxNum()) return holder.Tell("背包已满");
    if (holder.money() < price) return holder.Tell("金币不足");
    const CardConfigRow* row = CardConfig::Instance->Get(store.config->ItemId.at(card));
    holder.SetMoney(holder.money() - price);
    pack.PickUpPickUpCard(row, true);
    store.storePurchased[index] = true;
    Raise(EventName::RoomEvent::OnIDBStoreBuy, &holder, index);
    holder.Tell("购买成功");
}

void IDBStore::IDBUpgradeCard(PropertyHolder& holder, int pickUpCardIndex) {
    EquipmentManager& pack = *holder.equipmentManager;
    if (pickUpCardIndex < 0 || pickUpCardIndex >= pack.PickUpCardNum()) {
        holder.Tell("数据错误");
        return Log::Error("IDBUpgradeCard越界 ： {0}|{1}|{2}", holder.index, pickUpCardIndex,
                          pack.PickUpCardNum());
    }
    BaseCard& card = *pack.pickUpCardList[pickUpCardIndex];
    const CardUpgradeConfigRow* row = CardUpgradeConfig::Instance->TryGet(card.row->ID);
    if (!row || row->UpgradedID.empty()) return;  // it can't become better
    if (holder.money() < row->Cost) return holder.Tell("金币不足");
    holder.SetMoney(holder.money() - row->Cost);
    enum { Success, Failure };
    const int outcome = Utils::CalculateProbability({row->Probability, 1000 - row->Probability}, 1000);
    if (outcome == Failure) return holder.Tell("淬炼失败");
    pack.UpgradeCard(card, row);
    Raise(EventName::RoomEvent::OnIDBStoreUpgrade, &holder);
    Raise(Text("{0}{1}", EventName::GameEvent::OnSyntheticCard, holder.index), row->UpgradedID);
    holder.Tell("淬炼成功");
}

}  // namespace vobrk
