#include "game/account/Send.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/Cards.h"
#include "game/protocol/messages/CardMessages.h"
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

TEST_F(DeckTest, TheOneInUseComesAlongWithItsStars) {
    constexpr int piecesOfFlame = 2401;
    ASSERT_TRUE(EntersTown());
    service->Step([&] { service->accounts.Credit(QuillonNetwork::player().UserId, piecesOfFlame, 10); });
    C2S_LevelCard star;
    star.newCardPackageConfig = "Fire_FlameFusionCard";
    Send(star);
    C2S_ChangeNewCardPage deck;
    deck.newCardPackageConfig = {"Light_HolyShieldCard", "Fire_FlameFusionCard"};
    Send(deck);
    hand.Wait(0.5);

    TutorialMenuMgr::Instance()->JoinOrCreateRoomInLobbyScene(0, 0, "");
    ASSERT_TRUE(Comes([] { return QuillonNetwork::inRoom(); }));
    hand.Wait(0.5);
    TutorialMenuMgr::Instance()->EnterGameInRoom("Pond");
    ASSERT_TRUE(Arrives("Pond"));
    hand.Wait(2);
    std::vector<std::string> brought;
    for (const CardConfigRow* card : EquipmentManager::GetCardPackageCard(false)) brought.push_back(card->ID);
    EXPECT_THAT(brought, testing::ElementsAre("Light_HolyShieldCard", "Fire_FlameFusionCard1"));
}

}  // namespace
