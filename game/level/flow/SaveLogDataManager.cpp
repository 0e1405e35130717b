#include "game/level/flow/SaveLogDataManager.h"

#include "engine/base/Kinds.h"
#include "engine/base/Protocol16.h"
#include "game/battle/drops/Falls.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/config/tables/Drops.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<SaveLogDataManager> registered;

struct CountedScenes : SceneCompanion {
    void Awake(CustomLockvaneManager& scene) override {
        if (CustomLockvaneManager::IsInRoomPlay()) scene.Owner()->AddComponent<SaveLogDataManager>();
    }
};
const Kinds<SceneCompanion>::Of<CountedScenes> countedScenes;

// The lists have a place for every index, because players who were thrown out leave theirs empty.
size_t Places() {
    const auto& players = LockvaneManager::Players();
    return players.empty() ? 0 : players.back()->trueIndex;
}

}  // namespace

std::array<std::vector<int>*, 11> SaveLogDataManager::Counters() {
    return {&playerUseShopTimeInWholeGame,
            &playerUseShopNumInWholeGame,
            &PlayerUseGoldInShopInWholeGame,
            &playerBuyWeaponInShopInWholeGame,
            &playerBuyCardInShopInWholeGame,
            &playerTotalGoldNum,
            &whiteTreasure,
            &blueTreasure,
            &purpleTreasure,
            &orangeTreasure,
            &pocket};
}

void SaveLogDataManager::OnSyncedStart() {
    current = this;
    RoomCustomDataManager::RegisterCustomSerialize(this);
    DeSerialize();
    useShopRecordOnce.assign(Places(), 0);
    *onFallTreasure = [this](const TreasureConfigRow& row, int index) {
        FallTreasure(row.Color, row.TreasureType, index);
    };
    EventDispatcher::Instance().AddListener(EventName::GameEvent::OnPlayerGetGold,
                                            On(this, &SaveLogDataManager::PlayerGetGold));
}

void SaveLogDataManager::OnDestroy() { RoomCustomDataManager::RemoveCustomSerialize(this); }

std::vector<uint8_t> SaveLogDataManager::Serialize() {
    StreamBuffer bytes;
    for (const std::vector<int>* counter : Counters()) {
        Protocol16::SerializeIntArrayOptimized(bytes, *counter);
    }
    return bytes.ToArray();
}

void SaveLogDataManager::DeSerialize() {
    StreamBuffer saved(RoomCustomDataManager::Instance()->GetCustomSerialize(customSerializeName()));
    for (std::vector<int>* counter : Counters()) {
        *counter = Protocol16::DeserializeIntArray(saved);
        counter->resize(Places());
    }
}

void SaveLogDataManager::Count(std::vector<int>& counter, int holderIndex, int amount) {
    for (int i = 0; i < std::ssize(counter); i++) {
        if (holderIndex == -1 || holderIndex == i + 1) counter[i] += amount;
    }
}

void SaveLogDataManager::PlayerGetGold(PropertyHolder* holder, int amount) {
    Count(playerTotalGoldNum, holder->index, amount);
}

void SaveLogDataManager::BeginUseShop(const PropertyHolder& holder) {
    if (holder.isPlayer()) useShopRecordOnce.at(holder.index - 1) = LockvaneManager::Ticks();
}

void SaveLogDataManager::EndUseShop(const PropertyHolder& holder) {
    if (!holder.isPlayer()) return;
    const int ticks = LockvaneManager::Ticks() - useShopRecordOnce.at(holder.index - 1);
    Count(playerUseShopTimeInWholeGame, holder.index,
          FP::Ceiling(FP(ticks) * LockvaneManager::DeltaTime() * 1000).AsInt());
    Count(playerUseShopNumInWholeGame, holder.index);
}

void SaveLogDataManager::Buy(const PropertyHolder& holder, int type, int gold) {
    if (!holder.isPlayer()) return;
    Count(PlayerUseGoldInShopInWholeGame, holder.index, gold);
    if (type == Card) Count(playerBuyCardInShopInWholeGame, holder.index);
    if (type == Weapon) Count(playerBuyWeaponInShopInWholeGame, holder.index);
}

void SaveLogDataManager::FallTreasure(int treasureColor, int treasureType, int holderIndex) {
    enum { Chest, Pocket };
    if (treasureType == Pocket) return Count(pocket, holderIndex);
    if (treasureType != Chest) return;
    switch (treasureColor) {
        case 0xFFFFFF:
            return Count(whiteTreasure, holderIndex);
        case 0x43CFFF:
            return Count(blueTreasure, holderIndex);
        case 0xFE5DFF:
            return Count(purpleTreasure, holderIndex);
        case 0xF7C323:
            return Count(orangeTreasure, holderIndex);
        default:
            Log::Error("没有改颜色类型的宝箱{0}", treasureColor);
    }
}

}  // namespace vobrk
