// Boxes, stores and shops of a run that are more than something on a stand.
#include "engine/base/BaseTypeTranslate.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/config/tables/CardRewards.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/RunShops.h"
#include "game/config/tables/Weapons.h"
#include "game/core/EventBehaviour.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/level/shops/IDBStore.h"
#include "game/level/shops/LootStorage.h"
#include "game/level/triggers/LootTrigger.h"
#include "game/ui/UIPanelManager.h"
#include "game/view/panels/ButtonListPanel.h"

namespace vobrk {

namespace {

PropertyHolder* Player() { return PropertyManager::Instance()->localPlayer.Get(); }

constexpr int Materials = static_cast<int>(ItemType::MaterialFall);

// What is in a loot box, to be taken, and the player's trophies, to be put into it. Without a box: the
// trophies in both packs.
class LootBackPackNotification : public ButtonListPanel {
    void Awake() override {
        ButtonListPanel::Awake();
        closeBtn->SetClick([this] { Hide(); });
    }
    void OnShow() override {
        ButtonListPanel::OnShow();
        AddListener(ChangeEvent(), Listener<>([this] { Refresh(); }));
        AddListener(EventName::GameEvent::OnLootBackPackUpdate, Listener<>([this] { Refresh(); }));
    }
    void OnHide() override {
        RemoveListener(ChangeEvent());
        RemoveListener(EventName::GameEvent::OnLootBackPackUpdate);
        if (Box() != 0) Do("4", "", "");
        ButtonListPanel::OnHide();
    }

    std::vector<Choice> Choices() override {
        PropertyHolder* player = Player();
        LootTrigger* trigger = lootStorage->Box(Box());
        if (!player) return {};
        if (!trigger) return Packs(*player);
        titleText->text = Utils::GetTranslationSafely("战利品箱");
        std::vector<Choice> choices;
        for (int place = 0; auto& loot : trigger->GetLootList(*player)) {
            if (loot) {
                const std::string thing = KeyOf(*loot);
                choices.push_back({Utils::FormatTerm("拿取", NameOf(loot->type, thing)),
                                   [this, place] { Do("0", std::to_string(place), "1"); }, true, loot->type,
                                   thing});
            }
            place++;
        }
        for (int place = 0; const MaterialFallConfigRow* row : player->lootList) {
            choices.push_back({Utils::FormatTerm("放入", NameOf(Materials, row->ID)),
                               [this, place] { Do("1", std::to_string(place), "1"); }, true, Materials,
                               row->ID});
            place++;
        }
        return choices;
    }

    std::vector<Choice> Packs(const PropertyHolder& player) {
        titleText->text = Utils::GetTranslationSafely("战利品背包");
        constexpr int behindAll = 99;
        const int firstFree = static_cast<int>(player.safeLootList.size());
        auto move = [](int lootPlace, int safePlace) {
            return [=] {
                InputManager::Send(OtherMessageKeyValue::Loot, Text("3_0_{0}^{1}_3", lootPlace, safePlace));
            };
        };
        std::vector<Choice> choices;
        for (int place = 0; const MaterialFallConfigRow* row : player.lootList) {
            const std::string name = NameOf(Materials, row->ID);
            choices.push_back(
                {Utils::FormatTerm("收好", name), move(place, firstFree), true, Materials, row->ID});
            choices.push_back({Utils::FormatTerm("丢弃", name),
                               [place] {
                                   InputManager::Send(OtherMessageKeyValue::Loot,
                                                      Text("2_{0}_{1}_1", int{LootStorage::LootPack}, place));
                               },
                               true, Materials, row->ID});
            place++;
        }
        for (int place = 0; const MaterialFallConfigRow* row : player.safeLootList) {
            choices.push_back({Utils::FormatTerm("取出", NameOf(Materials, row->ID)), move(behindAll, place),
                               true, Materials, row->ID});
            place++;
        }
        return choices;
    }

    static std::string KeyOf(const LootData& loot) {
        return loot.weaponRow   ? loot.weaponRow->WeaponName
               : loot.cardRow   ? loot.cardRow->ID
               : loot.bottleRow ? loot.bottleRow->ID
                                : loot.materialFallRow->ID;
    }
    int Box() const {  // behind the kind of panel
        return data.empty() ? 0 : BaseTypeTranslate::ToInt(data.substr(data.find('_') + 1));
    }
    std::string ChangeEvent() const { return Text("{0}{1}", EventName::GameEvent::OnLootBoxUpdate, Box()); }
    void Do(const char* action, const std::string& place, const char* type) const {
        InputManager::Send(OtherMessageKeyValue::Loot, Text("{0}_{1}_{2}_{3}", action, Box(), place, type));
    }
};
const PanelClass<LootBackPackNotification> lootBox;

// Three cards on offer, and those that the player can refine.
class IDBInGameStoreNotification : public ButtonListPanel {
    void Awake() override {
        ButtonListPanel::Awake();
        closeBtn->SetClick([this] { Hide(); });
        AddListener(EventName::RoomEvent::OnIDBStoreRefresh,
                    Listener<PropertyHolder*, IDBStoreData*>([this](auto*, auto*) { Refresh(); }));
        AddListener(EventName::RoomEvent::OnIDBStoreBuy,
                    Listener<PropertyHolder*, int>([this](auto*, int) { Refresh(); }));
        AddListener(EventName::RoomEvent::OnIDBStoreUpgrade,
                    Listener<PropertyHolder*>([this](auto*) { Refresh(); }));
    }
    void OnShow() override {
        ButtonListPanel::OnShow();
        if (Player() && !Store()) Do("0");
    }
    static const IDBStoreData* Store() {
        auto store = idbStore->idbStoreDataDic.find(Player()->owner->id);
        return store == idbStore->idbStoreDataDic.end() ? nullptr : &store->second;
    }
    static void Do(const std::string& what) { InputManager::Send(OtherMessageKeyValue::IDBStore, what); }

    std::vector<Choice> Choices() override {
        const PropertyHolder* player = Player();
        const IDBStoreData* store = player ? Store() : nullptr;
        if (!store) return {};
        titleText->text = Utils::GetTranslationSafely("营地商店");
        std::vector<Choice> choices;
        for (int slot = 0; slot < 3; slot++) {
            const int card = store->storeCardIndexInShopRow[slot];
            int reduced = 0, percent = 0;
            choices.push_back(
                {Utils::FormatTerm("购买商品",
                                   NameOf(static_cast<int>(ItemType::Card), store->config->ItemId[card]),
                                   player->ReduceNum(0, store->config->Price[card], reduced, percent)),
                 [slot] { Do(Text("1_{0}", slot)); }, !store->storePurchased[slot],
                 static_cast<int>(ItemType::Card), store->config->ItemId[card]});
        }
        choices.push_back({Utils::FormatTerm("刷新商品", store->RefreshCost()), [] { Do("0"); }});
        for (int place = 0; const auto& card : player->equipmentManager->pickUpCardList) {
            const auto* row = CardUpgradeConfig::Instance->TryGet(card->row->ID);
            if (row && !row->UpgradedID.empty()) {
                choices.push_back(
                    {Utils::FormatTerm("淬炼卡牌", card->row->Translate(card->row->Name_TxLocalize),
                                       row->Cost),
                     [place] { Do(Text("2_{0}", place)); }});
            }
            place++;
        }
        return choices;
    }
};
const PanelClass<IDBInGameStoreNotification> idb;

// Opens the level's own store, as long as nothing else on the screen does.
class LevelStoreNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;
    EL(Button, storeBtn);

private:
    void Awake() override {
        BaseUIPanel::Awake();
        storeBtn->text = Utils::GetTranslationSafely("营地商店");
        storeBtn->SetClick([] { UIPanelManager::ShowPanel("IDBInGameStoreNotification"); });
    }
};
const PanelClass<LevelStoreNotification> levelStore;

class StoreOpener : public EventBehaviour {
    void Awake() override { AddListener(EventName::GameEvent::OnMissionInit, Listener<>(&Open)); }
    static void Open() {
        if (idbStore->idbStoreConfig) UIPanelManager::ShowPanel("LevelStoreNotification");
    }
};
const Kinds<Component>::Of<StoreOpener> opener;

class Stores : public SceneCompanion {
    void Awake(CustomLockvaneManager& scene) override { scene.Owner()->AddComponent<StoreOpener>(); }
};
const Kinds<SceneCompanion>::Of<Stores> stores;

}  // namespace

}  // namespace vobrk
