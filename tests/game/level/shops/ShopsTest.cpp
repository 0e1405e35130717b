#include <gmock/gmock.h>

#include "engine/world/SerializeData.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/Shapes.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/rules/PropertyLimitManager.h"
#include "game/battle/skills/TransformRowData.h"
#include "game/config/GameType.h"
#include "game/config/tables/BuffSkills.h"
#include "game/config/tables/CardRewards.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Difficulty.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/RunShops.h"
#include "game/config/tables/SceneObjects.h"
#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Weapons.h"
#include "game/level/flow/SaveLogDataManager.h"
#include "game/level/shops/IDBStore.h"
#include "game/level/shops/LootStorage.h"
#include "game/level/shops/ShopStand.h"
#include "game/level/shops/SlotShop.h"
#include "game/level/triggers/LootTrigger.h"
#include "tests/game/level/RunTest.h"

using namespace vobrk;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

struct ShopsTest : RunTest {
    ShopsTest() {
        LoadRows<PropertyConfig>({{{"ID", "Hero"}, {"Strength", "100"}, {"CardCapacity", "6"}}});
        LoadRows<BottleConfig>({{{"ID", "Red"}, {"ClassName", "AddBaseStateBottle"}, {"AddBlood", "0;1"}},
                                {{"ID", "Blue"}, {"ClassName", "AddBaseStateBottle"}, {"AddBlood", "0;1"}}});
        LoadRows<CardConfig>({{{"ID", "Sword"}},
                              {{"ID", "Sword2"}},
                              {{"ID", "Shield"}},
                              {{"ID", "Shield3"}},
                              {{"ID", "Pack1001"}},
                              {{"ID", "Pack1002"}},
                              {{"ID", "Pack1003"}}});
        LoadRows<MaterialFallConfig>(
            {{{"ID", "Tooth"}, {"showInBackpack", "1"}}, {{"ID", "Claw"}, {"showInBackpack", "1"}}});
    }
    void Give(int money) {
        InTick([&] { Hero().SetMoney(money); });
    }
    void Do(OtherMessageKeyValue code, const std::string& data) {
        InputManager::Send(code, data);
        PlayFor(FP::EN1);
    }
    void Use(const char* name) {
        InTick([&] { TriggerManager::instance()->GetTrigger(name)->Trigger(Hero()); });
    }
    static BaseTrigger* Find(TriggerType type) {
        for (auto* trigger : World::FindComponents<BaseTrigger>()) {
            if (trigger->triggerType == type) return trigger;
        }
        return nullptr;
    }
    static std::vector<std::string> Cards() {
        std::vector<std::string> cards;
        for (auto& card : Hero().equipmentManager->pickUpCardList) cards.push_back(card->row->ID);
        return cards;
    }
    static std::vector<std::string> Names(const LootStorage::Trophies& pack) {
        std::vector<std::string> names;
        for (auto* row : pack) names.push_back(row->ID);
        return names;
    }
};

constexpr const char* Stands = R"(, {"n": "A", "use": "^^ShopStand.prefab", "at": [3000, 0]},
    {"n": "B", "use": "^^ShopStand.prefab", "at": [3000, 3000]},
    {"n": "C", "use": "^^ShopStand.prefab", "at": [3000, -3000]}, {"n": "Keeper"}, {"n": "Closed"},
    {"parts": [["ShopTriggerController", {"shopTriggerList": [{"o": "A"}, {"o": "B"}, {"o": "C"}], "npcList": [{"o": "Keeper"}],
                "emptyActiveNPCList": [{"o": "Closed"}], "shopRandomConfig": "Any"}]]})";

TEST_F(ShopsTest, AStandSellsWhatItHas) {
    LoadRows<ShopConfig>({{{"ID", "Shop"},
                           {"Type", "5;5"},
                           {"ItemId", "Red;Blue"},
                           {"Price", "30;10"},
                           {"Num", "2;-1"},
                           {"IsRandomItem", "1;0"},
                           {"Type2", "5"},
                           {"ItemId2", "Blue"},
                           {"Price2", "40"},
                           {"Probability", "1000"}}});
    LoadRows<ShopRandomConfig>({{{"ID", "Any"}, {"ShopConfig", "Shop"}, {"Probability", "1000"}}});
    AddStage("Stage", "", Stands);
    Enter("Stage");
    EXPECT_TRUE(World::Find("Keeper"));
    EXPECT_FALSE(World::Find("Closed"));
    EXPECT_FALSE(World::Find("C"));  // the shop has no goods for this stand
    Give(29);
    Use("A");
    EXPECT_EQ(Hero().money(), 29);
    Give(70);
    Use("A");
    EXPECT_EQ(Hero().money(), 40);
    const BaseTrigger* bought = Find(TriggerType::Bottle);
    ASSERT_TRUE(bought);
    EXPECT_EQ(bought->protectHolderIndex, Hero().index);

    const auto* stand = World::Find("A")->GetComponent<ShopStand>();
    EXPECT_EQ(stand->curItemConfig, "Blue");  // replaces the sold thing
    Use("A");
    EXPECT_EQ(Hero().money(), 0);
    EXPECT_EQ(stand->curType, 0);
    Give(500);
    Use("A");
    for (int i = 0; i < 3; i++) Use("B");
    EXPECT_EQ(Hero().money(), 470);
}

TEST_F(ShopsTest, PricesFollowTheLevelsRatio) {
    LoadRows<ShopConfig>({{{"ID", "Shop"}, {"Type", "5"}, {"ItemId", "Red"}, {"Price", "30"}}});
    LoadRows<ShopRandomConfig>({{{"ID", "Any"}, {"ShopConfig", "Shop"}, {"Probability", "1000"}}});
    LoadRows<LevelConfig>({{{"ID", "2001"},
                            {"MonsterBloodRatio", "1000"},
                            {"PlayerRatio", "1000"},
                            {"ShopGoldRatio", "700"},
                            {"FallGoldNumRatio", "1000"}}});
    AddStage("Stage", "", Stands);
    run->gameType = GameType::LongMap;
    run->level = 1;
    Enter("Stage");
    Give(30);
    Use("A");
    EXPECT_EQ(Hero().money(), 9);
}

TEST_F(ShopsTest, GoodsAreDrawnIfThereAreFewerStands) {
    LoadRows<ShopConfig>({{{"ID", "Shop"},
                           {"Type", "5;5;5;5;5"},
                           {"ItemId", "Red;Red;Red;Red;Red"},
                           {"ItemProbability", "200;200;200;200;200"},
                           {"Price", "1;2;3;4;5"}}});
    LoadRows<ShopRandomConfig>({{{"ID", "Any"}, {"ShopConfig", "Shop"}, {"Probability", "1000"}}});
    AddStage("Stage", "", Stands);
    Enter("Stage");
    std::set<int> goods;
    for (const char* name : {"A", "B", "C"})
        goods.insert(World::Find(name)->GetComponent<ShopStand>()->index);
    EXPECT_THAT(goods, SizeIs(3));
}

TEST_F(ShopsTest, RestockingFillsEmptyStandsToo) {
    LoadRows<ShopConfig>({{{"ID", "Shop"},
                           {"Type", "5;5;5"},
                           {"ItemId", "Red;Red;Red"},
                           {"ItemProbability", "500;300;200"},
                           {"Price", "1;2;3"}}});
    LoadRows<ShopRandomConfig>({{{"ID", "Any"}, {"ShopConfig", "Shop"}, {"Probability", "1000"}}});
    AddStage("Stage", "", R"(, {"n": "A", "use": "^^ShopStand.prefab", "at": [3000, 0]},
        {"n": "B", "use": "^^ShopStand.prefab", "at": [3000, 3000]},
        {"n": "Keeper", "parts": ["LvFollowTransform2D", ["MapEditorPrefabInit", {"prefabInitId": "^^Slime.prefab"}]]},
        {"parts": [["ShopTriggerController", {"shopTriggerList": [{"o": "A"}, {"o": "B"}], "npcList": [{"o": "Keeper"}],
                                              "shopRandomConfig": "Any"}]]})");
    Enter("Stage");
    auto sell = [this] {
        Give(10);
        for (const char* stand : {"A", "B"}) Use(stand);
        return 10 - Hero().money();
    };
    EXPECT_GE(sell(), 3);
    EXPECT_EQ(sell(), 0);
    InTick([] { RefreshShop("^^Slime.prefab"); });
    EXPECT_GE(sell(), 3);
}

TEST_F(ShopsTest, APlaceMayHaveNoShop) {
    LoadRows<ShopRandomConfig>({{{"ID", "Any"}, {"ShopConfig", ";"}, {"Probability", "500;500"}}});
    AddStage("Stage", "", Stands);
    Enter("Stage");
    EXPECT_TRUE(World::Find("Closed"));
    for (const char* name : {"A", "B", "C", "Keeper"}) EXPECT_FALSE(World::Find(name)) << name;
}

TEST_F(ShopsTest, AStoreDrawsCardsForMoreAndMoreGold) {
    constexpr const char* scene = "IDB_ImmortalDemonBattle_01";
    LoadRows<ShopRefreshableConfig>({{{"ID", scene},
                                      {"ItemType", "3;3;5;3"},
                                      {"ItemId", "Sword;Shield;Red;Shield3"},
                                      {"ItemRarity", "1;1;1;2"},
                                      {"Price", "10;10;10;10"},
                                      {"RefreshRarity", "1"},
                                      {"RarityProbability", "1000"},
                                      {"RefreshCost", "5"},
                                      {"RefreshCostAddedTimes", "1;2"},
                                      {"RefreshCostAdded", "10;30"}}});
    LoadRows<CardUpgradeConfig>(
        {{{"ID", "Sword"}, {"Cost", "7"}, {"Probability", "1000"}, {"UpgradedID", "Sword2"}},
         {{"ID", "Shield"}, {"Cost", "7"}, {"Probability", "0"}, {"UpgradedID", "Shield3"}},
         {{"ID", "Shield3"}, {"Cost", "7"}, {"Probability", "1000"}}});
    AddStage(scene, "");
    Enter(scene);
    Give(100);
    Do(OtherMessageKeyValue::IDBStore, "1_0");  // nothing is on offer yet
    Do(OtherMessageKeyValue::IDBStore, "0");
    EXPECT_EQ(Hero().money(), 100);
    const IDBStoreData& store = idbStore->idbStoreDataDic.begin()->second;
    EXPECT_THAT(store.storeCardIndexInShopRow, Each(testing::Lt(2)));
    std::vector<int> costs;
    for (int i = 0; i < 3; i++) {
        const int before = Hero().money();
        Do(OtherMessageKeyValue::IDBStore, "0");
        costs.push_back(before - Hero().money());
    }
    EXPECT_THAT(costs, ElementsAre(5, 15, 35));

    Do(OtherMessageKeyValue::IDBStore, "1_2");
    EXPECT_THAT(Cards(), SizeIs(1));
    EXPECT_EQ(Hero().money(), 35);
    EXPECT_TRUE(store.storePurchased[2]);
    Do(OtherMessageKeyValue::IDBStore, "1_2");  // it is sold
    Do(OtherMessageKeyValue::IDBStore, "1_3");
    Do(OtherMessageKeyValue::IDBStore, "2_1");  // no such card
    EXPECT_EQ(Hero().money(), 35);

    const bool isSword = Cards()[0] == "Sword";
    Do(OtherMessageKeyValue::IDBStore, "2_0");
    EXPECT_EQ(Hero().money(), 28);
    EXPECT_THAT(Cards(), ElementsAre(isSword ? "Sword2" : "Shield"));

    InTick([] { Hero().equipmentManager->PickUpPickUpCard(CardConfig::Instance->Get("Shield3"), true); });
    Do(OtherMessageKeyValue::IDBStore, "2_1");  // there is no better card
    EXPECT_EQ(Hero().money(), 28);
}

TEST_F(ShopsTest, TheSummerShopFillsItsSlotsAgain) {
    std::vector<Cells> rows;
    for (int id = 1; id <= 7; id++) {
        rows.push_back({{"ID", std::to_string(id)},
                        {"TypeProbability", id <= 3 ? "0;10;0;0" : "0;0;10;10"},
                        {"CardProbability", "10"},
                        {"CardContent", "Sword"},
                        {"CardPrice", "20"},
                        {"BottleProbability", "10"},
                        {"BottleContent", "Red"},
                        {"BottlePrice", "15"}});
    }
    for (int id = 1001; id <= 1006; id++) {
        rows.push_back({{"ID", std::to_string(id)},
                        {"CardPackageProbability", "10"},
                        {"CardPackageContent", Text("Pack{0}", id)},
                        {"CardPackagePrice", "30"}});
    }
    LoadRows<DreamDramaSummerConfig>(rows);
    AddStage("DreamDramaMap", "");
    Enter("DreamDramaMap");
    ASSERT_THAT(slotShop->ddsPrepareDic[1], SizeIs(5));
    Do(OtherMessageKeyValue::DreamDramaSummer, "0");  // there is no shop yet
    Do(OtherMessageKeyValue::DreamDramaSummer, "5_9999|x");
    EXPECT_FALSE(slotShop->ddsSlotDataDic.contains(1));
    int missing = 1001;  // one of the six schools isn't offered
    std::vector<int> offered = slotShop->ddsPrepareDic[1];
    std::ranges::sort(offered);
    for (int school : offered) missing += school == missing;
    Do(OtherMessageKeyValue::DreamDramaSummer, Text("5_{0}|{0}|{0}", missing));
    EXPECT_FALSE(slotShop->ddsSlotDataDic.contains(1));
    Do(OtherMessageKeyValue::DreamDramaSummer, Text("5_{0}|{1}|{2}", offered[0], offered[1], offered[2]));
    Do(OtherMessageKeyValue::DreamDramaSummer, Text("5_{0}|{1}", offered[3], offered[4]));  // only once
    auto pack = [&](int i) { return Text("Pack{0}", offered[static_cast<size_t>(i)]); };
    auto slots = [] { return slotShop->ddsSlotDataDic[1]; };
    ASSERT_THAT(slots(), SizeIs(7));
    std::set<std::string> packs;
    for (int i = 0; i < 3; i++) packs.insert(slots()[i].config);
    EXPECT_THAT(packs, ElementsAre(pack(0), pack(1), pack(2)));

    Give(100);
    Do(OtherMessageKeyValue::DreamDramaSummer, "2_0");
    const std::string kept = slots()[0].config;
    for (int i = 0; i < 3; i++) {
        Do(OtherMessageKeyValue::DreamDramaSummer, "0");
        packs.clear();
        for (int slot = 0; slot < 3; slot++) packs.insert(slots()[slot].config);
        EXPECT_THAT(packs, SizeIs(3));  // kept goods aren't offered again
    }
    EXPECT_EQ(Hero().money(), 25);
    EXPECT_EQ(slots()[0].config, kept);
    Do(OtherMessageKeyValue::DreamDramaSummer, "4_3");
    EXPECT_EQ(slots()[3].lockStatus, DDSSlotData::Empty);
    EXPECT_EQ(Hero().money(), slots()[3].type == DDSSlotData::Card ? 5 : 10);
    Do(OtherMessageKeyValue::DreamDramaSummer, "4_3");   // bought already
    Do(OtherMessageKeyValue::DreamDramaSummer, "4_99");  // no such slot
    Do(OtherMessageKeyValue::DreamDramaSummer, "0");     // too expensive
    EXPECT_EQ(slots()[3].lockStatus, DDSSlotData::Empty);

    // The hero has one of the three cards, so only two are left for the first slots.
    Do(OtherMessageKeyValue::DreamDramaSummer, "3_0");
    Give(25);
    InTick([&] {
        EquipmentManager& hands = *Hero().equipmentManager;
        hands.PickUpCard(CardConfig::Instance->Get(pack(1)), hands.cardPackageList);
    });
    Do(OtherMessageKeyValue::DreamDramaSummer, "0");
    packs.clear();
    for (int i = 0; i < 3; i++) packs.insert(slots()[i].config);
    EXPECT_THAT(packs, ElementsAre("", pack(0), pack(2)));

    DDSSlotData& potion = slotShop->ddsSlotDataDic[1][4];
    potion.type = DDSSlotData::Bottle;
    potion.config = "Red";
    potion.price = 15;
    Give(20);
    InTick([] { Hero().DestroyProperty(false, false); });
    Do(OtherMessageKeyValue::DreamDramaSummer, "4_4");
    EXPECT_EQ(Hero().money(), 20);
    InTick([] { Hero().Reborn(true, true); });
    Do(OtherMessageKeyValue::DreamDramaSummer, "4_4");
    EXPECT_EQ(Hero().money(), 5);
}

// --- Loot boxes

struct LootTest : ShopsTest {
    LootTest() {
        LoadRows<TreasureConfig>({{{"ID", "Box"},
                                   {"Type", "6;3;5"},
                                   {"ItemId", "Tooth;Sword;Red"},
                                   {"Probability", "100;100;0"},
                                   {"Num", "2;1;1"},
                                   {"LootBoxSize", "2000;2000"}}});
        AddStage("Stage", "",
                 R"(, {"n": "Box", "use": "^^LootBox.prefab", "data": [["TreasureConfig", "Box"]]},
                                   {"n": "Nothing", "use": "^^LootBox.prefab", "data": [["TreasureConfig", "None"]]})");
        Enter("Stage");
        box = lootStorage->Box(1);
        if (box) list = &box->GetLootList(Hero());
    }
    void Loot(const std::string& data) { Do(OtherMessageKeyValue::Loot, data); }
    std::vector<std::string> Inside() const {
        std::vector<std::string> names;
        for (auto& loot : *list) {
            names.push_back(!loot ? "" : loot->cardRow ? loot->cardRow->ID : loot->materialFallRow->ID);
        }
        return names;
    }
    LootTrigger* box;
    LootTrigger::LootList* list;
};

TEST_F(LootTest, ThingsAreTakenOutAndTrophiesPutIn) {
    ASSERT_TRUE(box);
    EXPECT_FALSE(World::Find("Nothing"));
    EXPECT_THAT(Inside(), ElementsAre("Tooth", "Tooth", "Sword", "", ""));
    for (const char* fromOutside : {"0_1_0_1", "2_1_0_", "4_1__"}) Loot(fromOutside);
    EXPECT_THAT(Inside(), ElementsAre("Tooth", "Tooth", "Sword", "", ""));
    EXPECT_TRUE(box->CanPickUp(Hero()));
    Use("Box");
    EXPECT_FALSE(box->CanPickUp(Hero()));  // only one player can look into it at a time

    Loot("0_1_0^2^4^77^-1_1");
    EXPECT_THAT(Inside(), ElementsAre("", "Tooth", "", "", ""));
    EXPECT_THAT(Names(Hero().lootList), ElementsAre("Tooth"));
    EXPECT_THAT(Cards(), ElementsAre("Sword"));

    Hero().lootList.assign(5, MaterialFallConfig::Instance->Get("Claw"));
    Loot("3_1_0^1_1");  // swaps two things
    EXPECT_THAT(Inside(), ElementsAre("", "Claw", "", "", ""));
    EXPECT_EQ(Hero().lootList[0]->ID, "Tooth");
    Loot("1_1_4^3^2^1^0_1");  // there is no room for the last one
    EXPECT_THAT(Inside(), ElementsAre("Claw", "Claw", "Claw", "Claw", "Claw"));
    EXPECT_THAT(Names(Hero().lootList), ElementsAre("Tooth"));

    Loot("2_1_0_");
    EXPECT_THAT(Inside(), ElementsAre("", "Claw", "Claw", "Claw", "Claw"));
    EXPECT_TRUE(Find(TriggerType::MaterialFall));
    Loot("4_1__");
    EXPECT_TRUE(box->CanPickUp(Hero()));

    InTick([&] { box->checkingHolderIndexSet.insert(99); });  // a player who is gone
    PlayFor(FP::EN1);
    EXPECT_TRUE(box->CanPickUp(Hero()));
}

TEST_F(LootTest, ThingsThatFitIntoNoPackStay) {
    const auto* claw = MaterialFallConfig::Instance->Get("Claw");
    Hero().lootList.assign(PropertyLimitManager::LootLimit, claw);
    Hero().safeLootList.assign(PropertyLimitManager::SafeLootLimit - 1, claw);
    Loot(Text("3_0_0^{0}_3", PropertyLimitManager::SafeLootLimit));  // a place that is locked
    EXPECT_THAT(Hero().lootList, SizeIs(PropertyLimitManager::LootLimit));
    Loot(Text("3_0_0^{0}_3", PropertyLimitManager::SafeLootPrivilegeLimit));  // any free place
    EXPECT_THAT(Hero().lootList, SizeIs(PropertyLimitManager::LootLimit - 1));
    Loot("3_0_99^0_3");
    EXPECT_THAT(Hero().lootList, SizeIs(PropertyLimitManager::LootLimit));

    Use("Box");
    Hero().safeLootList.push_back(claw);
    for (const char* toNowhere : {"0_1_0_1", "0_1_0_0", "0_1_0_"}) Loot(toNowhere);
    EXPECT_TRUE((*list)[0]);  // things can only be taken into a pack
    Hero().safeLootList.pop_back();
    Loot("0_1_0^1_1");  // the first goes to the safe pack
    EXPECT_EQ(Hero().safeLootList.back()->ID, "Tooth");
    EXPECT_THAT(Inside(), ElementsAre("", "Tooth", "Sword", "", ""));

    Loot("3_1_0^99_3");  // the safe pack is full
    EXPECT_THAT(Hero().lootList, SizeIs(PropertyLimitManager::LootLimit));
    Loot("3_1_0^4_3");  // swaps two things
    EXPECT_EQ(Hero().lootList[0]->ID, "Tooth");
    Loot("2_-1_2^0_");
    EXPECT_THAT(Hero().lootList, SizeIs(PropertyLimitManager::LootLimit - 2));
    Loot("3_0_99^0_3");  // back from the safe pack
    EXPECT_THAT(Hero().lootList, SizeIs(PropertyLimitManager::LootLimit - 1));
    for (const char* nonsense : {"3_1__3", "3_1_0_3", "9_1_0_1", "0_8_0_1", "0", "", "2_-2_-1^99_"})
        Loot(nonsense);
    EXPECT_THAT(Hero().safeLootList, SizeIs(PropertyLimitManager::SafeLootLimit - 1));
}

TEST_F(LootTest, AWeaponCannotBeTakenInAnotherShape) {
    LoadRows<PrefabInitConfig>({{{"ID", "Troll"}, {"Value1", "Hero"}}});
    LoadRows<SkillContainerConfig>({{{"Id", "Shots"}}});
    LoadRows<SkillHolderConfig>({{{"Id", "Shots"}, {"SkillContainerName", "Shots"}}});
    LoadRows<WeaponConfig>(
        {{{"WeaponName", "Pistol"}, {"PrefabName", "^^Pistol.prefab"}, {"SkillHolder", "Shots"}}});
    AddTemplate("^^Pistol.prefab", R"({"layer": 20, "parts": ["LvTransform2D", "LvFollowTransform2D",
        "FastPhysicsItem", "SerializeData", "BaseWeapon"], "data": [["WeaponConfig", "Pistol"]]})");
    (*list)[0] = LootData{.type = 1, .weaponRow = WeaponConfig::Instance->Get("Pistol")};
    Use("Box");
    BuffSkillConfigRow potion{};
    potion.TransformPath = "Troll";
    InTick([&] { Hero().shapes->TakeShape(std::make_unique<TransformRowData>(&potion)); });
    Loot("0_1_0_1");
    EXPECT_TRUE((*list)[0]);  // the weapon would be lost with the shape
    InTick([] { Hero().shapes->ResetTransform(0); });
    Loot("0_1_0_1");
    EXPECT_FALSE((*list)[0]);
    EXPECT_TRUE(Hero().equipmentManager->weapon);
}

TEST_F(LootTest, ADeadPlayersBoxCloses) {
    Use("Box");
    InTick([] { Hero().DestroyProperty(false, false); });
    Loot("0_1_0_1");
    EXPECT_THAT(Hero().lootList, IsEmpty());
    InTick([] { Hero().Reborn(true, true); });
    EXPECT_TRUE(box->CanPickUp(Hero()));
}

struct LootOfTwoTest : RunOfTwo {};

TEST_F(LootOfTwoTest, EachHasTheirOwnThingsInABoxThatOpensToOneAtATime) {
    LoadRows<MaterialFallConfig>({{{"ID", "Tooth"}}, {{"ID", "Claw"}}});
    LoadRows<TreasureConfig>({{{"ID", "Box"},
                               {"SurelyNum", "1"},
                               {"Type", "6;6"},
                               {"ItemId", "Tooth;Claw"},
                               {"Probability", "50;50"},
                               {"Num", "1;1"},
                               {"LootBoxIndependentRewards", "1"},
                               {"LootBoxSameRewards", "1"}}});
    AddStage("Stage", "",
             R"(, {"n": "Box", "use": "^^LootBox.prefab", "data": [["TreasureConfig", "Box"]]})");
    Enter("Stage");
    LootTrigger& box = *lootStorage->Box(1);
    const auto* first = box.GetLootList(Player(1)).at(0)->materialFallRow;
    EXPECT_EQ(box.GetLootList(Player(2)).at(0)->materialFallRow, first);

    box.Trigger(Player(1));
    EXPECT_FALSE(box.CanPickUp(Player(2)));
    box.Trigger(Player(2));
    EXPECT_TRUE(box.IsFirstCheck(Player(2)));
    box.Take(Player(1), {0}, 1);
    EXPECT_FALSE(box.GetLootList(Player(1))[0]);
    EXPECT_TRUE(box.GetLootList(Player(2))[0]);
    box.LootCloseBox(Player(1));
    EXPECT_TRUE(box.CanPickUp(Player(2)));

    EXPECT_NE(box.GetMiniMapSprite(), "");
    box.canSeePlayerIndex = Hero().index == 1 ? 2 : 1;
    EXPECT_EQ(box.GetMiniMapSprite(), "");  // the map doesn't show a player the chests of others
}

TEST_F(LootOfTwoTest, PlayersKeepTheirPlaceWhenAnotherIsThrownOut) {
    run->playerConnectionStateDic[1] = PlayerConnection::KickOut;
    LoadRows<MaterialFallConfig>({{{"ID", "Tooth"}}});
    Cells shared{{"ID", "Shared"}, {"Type", "6"}, {"ItemId", "Tooth"}, {"Probability", "100"}, {"Num", "1"}},
        own = shared;
    own["ID"] = "Own";
    own["LootBoxIndependentRewards"] = "1";
    LoadRows<TreasureConfig>({shared, own});
    AddStage("Stage", "",
             R"(, {"n": "Shared", "use": "^^LootBox.prefab", "data": [["TreasureConfig", "Shared"]]},
                  {"n": "Own", "use": "^^LootBox.prefab", "data": [["TreasureConfig", "Own"]]})");
    Enter("Stage");
    ASSERT_THAT(LockvaneManager::Players(), SizeIs(1));
    for (int box : {1, 2}) EXPECT_TRUE(lootStorage->Box(box)->GetLootList(Player(2)).at(0)) << box;
    SaveLogDataManager& counts = *SaveLogDataManager::Instance();
    counts.BeginUseShop(Player(2));
    counts.EndUseShop(Player(2));
    EXPECT_THAT(counts.playerUseShopNumInWholeGame, ElementsAre(0, 1));
}

}  // namespace
