#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/Cards.h"
#include "game/session/lobby/LobbyTriggerManager.h"
#include "tests/game/start/PlayedRun.h"

using namespace vobrk;

namespace {

// Cards of the collection in a run, with the stars that they have got.
struct DeckTest : PlayedRun {
    void Activate(const std::vector<const char*>& deck) {
        MyLockvaneManager::EnterTick([&] {
            Hero().cardPackageEnergyNum = 1000;
            for (const char* id : deck)
                Hero().equipmentManager->PickUpCardPackageCard(CardConfig::Instance->Get(id));
        });
        hand.Wait(0.2);
    }
    static bool HasCombo(const char* id) {
        return Hero().equipmentManager->HaveCardCombo(CardComboConfig::Instance->Get(id));
    }
};

TEST_F(DeckTest, StarsAddDamageAndKeepCombos) {
    Begin({.room = "Camp"});
    hand.Wait(2);
    const int before = Hero().addDamgeMul;
    Activate({"Physics_GrindstoneCard3", "Physics_CriticalAddAttCard"});
    EXPECT_EQ(Hero().equipmentManager->CardPackageNum(), 2);
    EXPECT_EQ(Hero().addDamgeMul, before + 24);
    EXPECT_FALSE(HasCombo("Physics_BladeStorm"));
    Activate({"Physics_QuickHandsCard1", "GildedFire_FlameFusionCard", "Fire_AccumlateBurningCard2",
              "Fire_EmberHeartCard"});
    EXPECT_TRUE(HasCombo("Physics_BladeStorm"));
    EXPECT_TRUE(HasCombo("Fire_Wildfire"));
}

TEST_F(DeckTest, TheKeeperHasTheCollection) {
    service->isEverythingOpen = true;
    ASSERT_TRUE(EntersTown());
    hand.Wait(1);
    PutHero(LobbyTriggerManager::FindPerson("Keeper")->lvTransform2D()->position() + LvVector2(0, -1));
    ASSERT_TRUE(Shows("看看卡牌"));
    hand.Look("keeper");
    Press("看看卡牌");
    EXPECT_TRUE(Shows("卡牌图鉴"));
    hand.Wait(1);
    hand.Look("played-cards");
}

}  // namespace
