/*
 * Plays the summer shop by its buttons with goods the test has chosen, so that prices and contents
 * are known. Begin enters the room and has LoadGoods fill the tables, then three schools are
 * chosen and the slots appear in slotShop under holder 1. What the tests do to the hero goes
 * through MyLockvaneManager::EnterTick, while purchases are mostly made by taps and checked
 * against the hero's gold and the slots.
 */
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/pack/BottleManager.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/RunShops.h"
#include "game/level/flow/DreamRewards.h"
#include "game/level/shops/SlotShop.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/start/LoneRun.h"
#include "tests/game/PlayedGame.h"
#include "tests/game/config/TableRows.h"

using namespace vobrk;

namespace {

// The summer event's shop, by its buttons, before the first wave comes.
struct SummerShopTest : PlayedGame {
    static PropertyHolder& Hero() { return *PropertyManager::Instance()->localPlayer; }
    static const SlotShop::Slots& Slots() { return slotShop->ddsSlotDataDic[1]; }

    void Begin() {
        // The listener must be there before the run begins, because the rows are loaded in the
        // change of scene that the run sets off.
        SceneLoader::On().afterUnload.Add(Listener<std::string>([](auto&) { LoadGoods(); }));
        LoneRun{.room = "DreamDramaMap"}.Begin();
        ASSERT_TRUE(Arrives("DreamDramaMap"));
    }
    static void LoadGoods() {
        std::vector<Cells> rows, schools, packages;
        for (int slot = 1; slot <= 7; slot++) {
            // The two patterns fix the kind of goods in each slot: the last four sell the potion
            // for 15, the first three sell cards.
            rows.push_back({{"ID", std::to_string(slot)},
                            {"TypeProbability", slot <= 3 ? "0;1;0;0" : "0;0;0;1"},
                            {"BottleProbability", "1"},
                            {"BottleContent", "AddBloodBottle2"},
                            {"BottlePrice", "15"}});
        }
        const char* cards[] = {"Physics_GrindstoneCard", "Physics_QuickHandsCard", "Light_HolyShieldCard",
                               "Frozen_IceGodCard", "Light_AngelSwordCard"};
        // One number ties a shop row to its school: 1001 belongs to Physics_GrindstoneCard and
        // 1003 to Light_HolyShieldCard. With one card in each school, the choice of schools
        // decides which cards can be offered.
        for (int school = 1001; const char* card : cards) {
            const std::string id = std::to_string(school++);
            rows.push_back({{"ID", id},
                            {"CardPackageProbability", "1"},
                            {"CardPackageContent", card},
                            {"CardPackagePrice", "30"}});
            schools.push_back({{"ID", id}, {"Name_TxLocalize", card}});
            packages.push_back({{"ID", card}});
        }
        LoadRows<DreamDramaSummerConfig>(rows);
        LoadRows<NewCardTypeConfig>(schools);
        LoadRows<NewCardPackageConfig>(packages);
    }
    void ChooseSchools() {
        hand.Wait(2);
        const auto schools = All("btn");
        for (int i : {0, 1, 2}) {
            hand.Press(*schools.at(i));
            hand.Wait(0.1);
        }
        Press("startBtn");
        // The slots come some time after the press, and reading them earlier would find no entry
        // for holder 1.
        ASSERT_TRUE(Comes([] { return slotShop->ddsSlotDataDic.contains(1); }));
        hand.Wait(2.5);
    }
    static void Give(int gold) {
        // The gold is copied into the action, since Give returns without waiting for the tick that
        // runs it.
        MyLockvaneManager::EnterTick([gold] { Hero().SetMoney(gold); });
    }

    // The buttons of all slots or schools, from left to right.
    static std::vector<Widget*> All(std::string_view name) {
        std::vector<Widget*> all;
        for (Widget* widget : World::FindComponents<Widget>()) {
            if (widget->Owner()->name == name) all.push_back(widget);
        }
        // Widgets are not found in the order of the screen, so they are sorted by their centre.
        // That makes at(0) the leftmost button and at(6) the seventh.
        std::ranges::sort(all, {}, [](Widget* widget) { return Ui::CenterOf(*widget)->x; });
        return all;
    }
};

TEST_F(SummerShopTest, PotionsGiveFreeGoodsAndACardOfFive) {
    Begin();
    ChooseSchools();
    MyLockvaneManager::EnterTick([] {
        // Without gold the refresh below cannot be paid for, so it has to use the potion's free
        // ones, of which 2 must remain.
        Hero().SetMoney(0);
        for (const char* potion : {"RefreshBottle", "RandomCardDDSBottle"})
            Hero().bottleManager->UseBottle(potion, 1, true);
    });
    hand.Wait(0.5);
    hand.Look("drama-potions");
    Press("refreshBtn");
    EXPECT_TRUE(Comes([] { return Hero().GetBuffSkillNum(SlotShop::FreeRefresh) == 2; }));

    Press("cardBtn");
    hand.Wait(1);
    hand.Look("drama-choice");
    ASSERT_EQ(std::ssize(dreamRewards->holderRewardDic[1]), 5);
    // The fifth card of the choice, read before the tap. The tap on the right side of the screen
    // must give exactly this one.
    const CardConfigRow* card = CardConfig::Instance->Get(dreamRewards->holderRewardDic[1][4].config);
    hand.PressAt({1078, 300});
    hand.Wait(0.5);
    Press("确认选择");
    EXPECT_TRUE(Comes([card] { return Hero().equipmentManager->GetCardNum(card) == 1; }));
    hand.Wait(1);
    EXPECT_FALSE(IsShown("cardBtn"));
}

TEST_F(SummerShopTest, SellsNoWeaponThatWouldGoWithAShape) {
    Begin();
    ChooseSchools();
    MyLockvaneManager::EnterTick([] {
        Hero().SetMoney(100);
        Hero().bottleManager->UseBottle("KingBottle", 1, true);
        // The weapon is put straight into the slot at a price of 50. The hero has 100, so a lack
        // of gold cannot be the reason for the refusal, and the gold must stay untouched.
        slotShop->ddsSlotDataDic[1][3] = {DDSSlotData::Weapon, 0, "bow_002Weapon", 50, DDSSlotData::Filled};
        slotShop->DDSBuyReward(Hero(), 3);
    });
    EXPECT_TRUE(Shows("变身时不能换武器"));
    EXPECT_EQ(Hero().money(), 100);
}

TEST_F(SummerShopTest, SellsWhatThePlayerTapsAndKeepsWhatTheyLock) {
    Begin();
    ASSERT_TRUE(Shows("已选择 0/3"));
    hand.Wait(1);
    const auto schools = All("btn");
    // Pressing 1 twice takes it back, so 0, 2 and 3 are chosen when the press on 4 comes as a
    // fourth.
    for (int i : {0, 1, 1, 2, 3, 4}) {  // one of them let go again, and one too many
        hand.Press(*schools.at(i));
        hand.Wait(0.1);
    }
    Press("startBtn");
    ASSERT_TRUE(Comes([] { return slotShop->ddsSlotDataDic.contains(1); }));
    hand.Wait(2.5);
    Give(60);

    // The search is repeated because the buttons of the schools had the same name; these are the
    // slots.
    const auto slots = All("btn");
    Press(*slots.at(0));
    Press("锁定");
    ASSERT_TRUE(Comes([] { return Slots()[0].lockStatus == DDSSlotData::Kept; }));
    const std::string kept = Slots()[0].config;
    hand.Wait(0.5);
    Press(*slots.at(6));
    hand.Wait(0.5);
    Press("购买");
    EXPECT_TRUE(Shows("等待刷新"));
    // The seventh slot sells the potion: 60 - 15 = 45.
    EXPECT_EQ(Hero().money(), 45);

    hand.Wait(1);
    Press("refreshBtn");
    hand.Wait(0.1);
    Press("refreshBtn");  // while the new goods come
    hand.Wait(3);
    // Both presses together cost 25, from 45 down to 20. The second one, made while the goods were
    // changing, must not be charged as another refresh.
    EXPECT_EQ(Hero().money(), 20);
    // The locked slot keeps its goods through the refresh, while the sold one is filled again.
    EXPECT_EQ(Slots()[0].config, kept);
    EXPECT_FALSE(IsShown("等待刷新"));
    // The 20 left are too little for another refresh, so the gold must not change.
    Press("refreshBtn");
    EXPECT_TRUE(Shows("金币不足"));
    EXPECT_EQ(Hero().money(), 20);

    const std::string card = "Physics_GrindstoneCard";
    MyLockvaneManager::EnterTick(
        [&] { Hero().equipmentManager->PickUpCardPackageCard(CardConfig::Instance->Get(card)); });
    // The action above refers to card by reference, so it has to run while card still exists; this
    // wait gives it the time.
    hand.Wait(1);
    Press("powerObj");
    hand.Wait(1);
    hand.Look("drama-cards");
    EXPECT_TRUE(Shows(CardConfig::Instance->Get(card)->Name_TxLocalize));
}

}  // namespace
