/*
 * Drives the account data of a started game through direct calls and checks balances, cards,
 * settings and vitality by what they return, which events they raise and which errors they log.
 * The tests start from the fixture's fresh account and replace table rows with LoadRows where a
 * result depends on a price, rarity or free entry. The scene last named to SceneName decides
 * whether clocks and vitality move, so tests that wait set it first. The settings test also quits
 * the world and takes the account data anew, to see what was saved.
 */
#include "engine/base/Clock.h"
#include "game/account/Entry.h"
#include "game/account/money/Money.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Modes.h"
#include "game/core/EventName.h"
#include "game/core/SceneName.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

class AccountDataTest : public AccountFixture {
protected:
    // The followers capture locals of the test by reference, and those are gone by now. They are
    // emptied before the base class shuts the game down, so nothing can call them in between.
    void TearDown() override {
        LocalSettings::followers = {};
        AccountFixture::TearDown();
    }
};

TEST_F(AccountDataTest, SettingsOutliveTheGameAndBelongToDeviceOrAccount) {
    std::string told;
    LocalSettings::followers.shakeCamera = [&](bool shakes) { told += shakes ? "shakes " : "still "; };
    LocalSettings::followers.limitEffects = [&](const EffectLimits& limits) {
        told +=
            Text("{0} {1} {2} {3} ", limits.Effect, limits.UIFlyNum, limits.SelfEffect, limits.UIFlyNumSelf);
    };
    // Init tells the followers the settings as they stand, so a fresh account reports shaking on
    // and the four default limits without anything having been set.
    user->Init();
    EXPECT_EQ(told, "shakes 20 20 15 120 ");
    EXPECT_TRUE(user->isShake);
    EXPECT_EQ(user->joystickType, 2);
    EXPECT_EQ(std::string(user->userChooseHero), "BloodMage");

    told.clear();
    Hear(EventName::UserDataEvent::OnUserChooseHeroChange,
         Listener<>([&] { told += std::string(user->userChooseHero); }));
    user->userChooseHero = "Bowman";
    // The listener reads the setting itself, so this also shows that the new value is in place
    // before the event goes out, and that it goes out once.
    EXPECT_EQ(told, "Bowman");
    user->isShake = false;
    user->joystickType = 1;
    // Another user id on the same device: the chosen hero falls back to the default while the
    // joystick stays at 1. The hero is kept per account, the joystick per device.
    peer->LocalPlayer->UserId = "u2";
    EXPECT_EQ(std::string(user->userChooseHero), "BloodMage");
    EXPECT_EQ(user->joystickType, 1);

    // Stands in for a restart. The account data must be fetched again after the world quits, and
    // Init then has to report the saved "still". The user is still u2 here, so the shake setting
    // isn't tied to u1.
    World::Quit();
    user = UserDataManager::Instance();
    told.clear();
    user->Init();
    EXPECT_TRUE(told.starts_with("still "));
    peer->LocalPlayer->UserId = "u1";
    EXPECT_EQ(std::string(user->userChooseHero), "Bowman");
}

TEST_F(AccountDataTest, OnlyCountdownsStandStillDuringARun) {
    const Clock::Lead clock;
    SceneName::AfterSceneUnloaded("Pond");
    user->activityTime.SetCurLoginTime(1000);
    hand.Wait(60);
    // Outside the lobby CurrentUnixTime stays at the login time of 1000, while Now goes on by the
    // 60 seconds waited. Code that measures a run must not use the first.
    EXPECT_EQ(user->activityTime.CurrentUnixTime(), 1000);
    EXPECT_NEAR(user->activityTime.Now(), 1060, 1);
}

TEST_F(AccountDataTest, CardsAreKeptInOrderAndOnlyRise) {
    std::vector<Cells> cards, packages;
    // Each tuple is split over two tables under the same id: the rarity goes to CardConfig, the
    // type to NewCardPackageConfig.
    for (auto [id, rarity, type] :
         {std::tuple("A", "3", "1"), {"B", "3", "0"}, {"C", "5", "2"}, {"D", "1", "0"}}) {
        cards.push_back({{"ID", id}, {"CardRarity", rarity}});
        packages.push_back({{"ID", id}, {"NewCardTypeConfig", type}});
    }
    LoadRows<CardConfig>(cards);
    LoadRows<NewCardPackageConfig>(packages);
    auto card = [](const char* id, int level) {
        NewCardData data;
        data.newCardPackageConfig = id;
        data.level = level;
        return data;
    };
    int updates = 0;
    Hear(EventName::UserDataEvent::OnNewPackageAllPanelUpdate, Listener<>([&] { updates++; }));
    auto& owned = user->newCardPackageData;
    owned.SetProtocol({card("A", 2), card("B", 0), card("Unknown", 1)}, {});
    owned.AddCard("C");
    owned.AddCard("C");
    // C has rarity 5 and stands first. B and A share rarity 3, and B with type 0 goes before A
    // with type 1, though A has the higher level.
    EXPECT_THAT(owned.allPlayerHaveCardList, ElementsAre("C", "B", "A"));
    owned.SetCardLevel("A", 2);
    owned.SetCardLevel("A", 4);
    owned.SetCardLevel("D", 1);
    // Matches the two changes that went through: C added once and A raised from 2 to 4.
    EXPECT_EQ(updates, 2);
    EXPECT_EQ(errors.size(), 4u);  // the unknown card, C again, A no higher, D not owned

    EXPECT_EQ(owned.newCardPageDataList.size(), 5u);
    owned.GetPageData(1).newCardPackageConfig = {"B", "A"};
    owned.ChangeWearingPage(1);
    // A worn card is named by its id and level, and level 0 adds no digit: B at 0 gives "B", A at
    // 4 gives "A4".
    EXPECT_THAT(owned.GetWaringCards(), ElementsAre("B", "A4"));
    owned.ChangeWearingPage(7);
    // With five pages there is no page 7. The choice isn't ignored: page 1 is left and no page is
    // worn.
    EXPECT_EQ(owned.GetCurWearingPage(), -1);

    auto sorted = [&](PlayerNewCardPackageData::Wanted wanted) {
        auto all = PlayerNewCardPackageData::GetAllCardList();
        owned.SortCardList(all, wanted);
        return all;
    };
    // D comes last because it isn't owned, although its type is 0 like B's.
    EXPECT_THAT(sorted({}), ElementsAre("B", "A", "C", "D"));
    // State -1 leaves the card that isn't owned. State 0 with rarity 3 leaves both owned cards of
    // that rarity, and C drops out with its 5.
    EXPECT_THAT(sorted({.state = -1}), ElementsAre("D"));
    EXPECT_THAT(sorted({.cardRarity = 3, .state = 0}), ElementsAre("B", "A"));
}

TEST_F(AccountDataTest, CurrenciesAndMaterialsArePaidAlike) {
    LoadRows<MaterialConfig>({{{"ID", "35"}}, {{"ID", "70"}, {"Sort", "1"}}});
    std::vector<std::string> changes;
    for (std::string type : {"4", "35"}) {
        // Every money type has an event of its own, named by the event, an underscore and the
        // type. The listener copies the type, since the loop variable is gone when it is called.
        Hear(Text("{0}_{1}", EventName::UserDataEvent::OnMoneyChange, type),
             Listener<>([&, type] { changes.push_back(type); }));
    }
    // Type 4 is a currency with a field of its own and 35 an entry in the material table. Both go
    // from 0 to 3 and then to -7: paying neither checks nor clamps the balance, so callers ask
    // IsMoneyEnough first.
    for (int type : {4, 35}) {
        EXPECT_TRUE(Utils::IsMoneyEnough(type, 0));
        Utils::ChangeMaterialNum(type, 3);
        EXPECT_FALSE(Utils::IsMoneyEnough(type, 4));
        Utils::CostMoneyNum(type, 10);
        EXPECT_EQ(Utils::GetMoneyNum(type), -7);
    }
    EXPECT_THAT(changes, ElementsAre("4", "4", "35", "35"));
    Utils::ChangeMaterialNum(70, 3);
    // Material 70 differs from 35 by its Sort of 1, and adding 3 of it leaves the amount at 0.
    EXPECT_EQ(Utils::GetMoneyNum(70), 0);
    EXPECT_THROW(Utils::GetMoneyNum(5), std::invalid_argument);
    EXPECT_THAT(errors, testing::IsEmpty());
    // A type without a row isn't enough even for a price of 0, and it logs an error instead of
    // throwing as type 5 does.
    EXPECT_FALSE(Utils::IsMoneyEnough(71, 0));
    EXPECT_EQ(errors.size(), 1u);
}

TEST_F(AccountDataTest, AModeIsEnteredFreeOrForItsPrice) {
    LoadRows<MaterialConfig>({{{"ID", "35"}}, {{"ID", "36"}}});
    LoadRows<AffixationConfig>(
        {{{"ID", "SZBattle"}, {"FreeType", "35"}, {"PayType", "36"}, {"PayNum", "2"}}});
    auto canEnter = [](bool isJoinOther) { return Utils::CheckCanEnterGame(7, "SZBattle1", isJoinOther); };
    EXPECT_FALSE(canEnter(false));
    // Joining someone else's game needs neither a free entry nor the price.
    EXPECT_TRUE(canEnter(true));
    user->materialDic[36] = 2;
    EXPECT_TRUE(canEnter(false));
    // Replaces the whole dictionary, so the 2 of material 36 are gone and the single free entry of
    // material 35 has to be enough.
    user->materialDic = {{35, 1}};
    EXPECT_TRUE(canEnter(false));
}

TEST_F(AccountDataTest, VitalityGrowsInTheLobbyUpToItsMaximum) {
    VitalityData vitality;
    vitality.curVitality = 58;
    vitality.nextrefreshTimedata = 5;
    StrengthDataManager& strength = user->strengthDataManager;
    strength.SetInfo(vitality);
    auto pass = [&](int seconds) {
        for (int i = 0; i < seconds; i++) strength.Update(1);
        return strength.curStrength;
    };
    // Nothing grows before the lobby is entered, however long it takes.
    EXPECT_EQ(pass(1000), 58);
    SceneName::AfterSceneUnloaded("Lobby");
    // The first point comes after the 5 seconds the server named, the next after a full 300, and
    // at 60 growth stops.
    EXPECT_EQ(pass(4), 58);
    EXPECT_EQ(pass(1), 59);
    EXPECT_EQ(pass(299), 59);
    EXPECT_EQ(pass(1), 60);
    EXPECT_EQ(pass(1000), 60);
    // After both calls vitality passes 60, so the first lifted the maximum and the 0 after it
    // didn't take that back.
    strength.RefreshMaxValue(30);
    strength.RefreshMaxValue(0);
    EXPECT_EQ(pass(300), 61);
}

}  // namespace
