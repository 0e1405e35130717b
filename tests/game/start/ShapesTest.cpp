/*
 * Plays a hero through potions that put another shape or a giant around them, and checks what is
 * left when that ends or the hero falls. Each test begins a room, hands its orders to the battle
 * through MyLockvaneManager::EnterTick and lets time pass with hand.Wait before it checks.
 * Counting the entities before and after tells whether a giant was added or left behind.
 */
#include "engine/view/parts/Opacity.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/Shapes.h"
#include "game/battle/pack/BottleManager.h"
#include "game/lockstep/Later.h"
#include "tests/game/start/PlayedRun.h"

using namespace vobrk;

namespace {

// Potions that change who fights.
struct ShapesTest : PlayedRun {
    void Drink(const char* potion, int count = 1) {
        MyLockvaneManager::EnterTick([=] { Hero().bottleManager->UseBottle(potion, count, true); });
        hand.Wait(1);
    }
    static void StrikeDown() {
        DamageParam blow;
        blow.damageMin = blow.damageMax = 1000;
        // Without a shield and with one hit point left, the blow of 1000 kills whatever the hero
        // had before.
        Hero().health->SetCurShield(0);
        Hero().health->SetCurHP(1);
        Hero().health->Damage(blow);
    }
    static size_t CountEntities() { return PropertyManager::Instance()->propertyDic.size(); }
};

TEST_F(ShapesTest, ASecondPotionLetsTheGiantStayLonger) {
    BeginWithFingers("TrainingRoom1", "Bowman");
    const size_t before = CountEntities();
    Drink("MechaBottle", 2);  // as at the beginning of a room
    hand.Wait(7);
    Drink("MechaBottle");
    // The second potion must not bring a second giant, so there is still one entity more than
    // before.
    EXPECT_EQ(CountEntities(), before + 1);
    hand.Wait(7);
    // Counting the wait inside Drink, this is 8 after the second potion and 16 after the first.
    EXPECT_TRUE(Hero().armourData);
    hand.Wait(5);
    EXPECT_FALSE(Hero().armourData);
    EXPECT_EQ(CountEntities(), before);
}

TEST_F(ShapesTest, AHeroWhoFallsWhileDrinkingRidesNoGiant) {
    BeginWithFingers("TrainingRoom1", "Bowman");
    const size_t before = CountEntities();
    MyLockvaneManager::EnterTick([] {
        // Queued before the blow, so the rebirth is already waiting when the hero falls in the
        // tick of the drinking.
        Later(1, [] { Hero().Reborn(true, true); });
        Hero().bottleManager->UseBottle("MechaBottle", 1, true);
        StrikeDown();
    });
    hand.Wait(2);
    EXPECT_FALSE(Hero().isDead());
    EXPECT_FALSE(Hero().armourData);
    EXPECT_EQ(CountEntities(), before);
}

// It ends after some seconds.
TEST_F(ShapesTest, WhatHealsAShapeHealsItsHeroToo) {
    BeginWithFingers("TrainingRoom1", "Bowman");
    MyLockvaneManager::EnterTick([] { Hero().health->SetCurHP(2); });
    Drink("TransformTrollBottle");
    Drink("AddBloodBottle1", 3);
    for (int i = 0; i < 20 && Hero().shapes->curTransformIndex() >= 0; i++) hand.Wait(1);
    // From 2 hit points, three potions drunk in the other shape must leave the hero's own body at
    // 5.
    EXPECT_EQ(Hero().health->curHP(), 5);
}

TEST_F(ShapesTest, AFallenShapeIsSeenUntilItsHeroStepsOutOfIt) {
    BeginWithFingers("TrainingRoom1", "Bowman");
    const int own = Hero().health->maxHP;
    Drink("TransformTrollBottle");
    MyLockvaneManager::EnterTick(&StrikeDown);
    hand.Wait(1);
    EXPECT_TRUE(Hero().isDead());
    const Opacity* opacity = Hero().GetComponent<Opacity>();
    // A hero without an Opacity part counts as fully visible.
    EXPECT_TRUE(!opacity || opacity->alpha == 1);
    hand.Wait(2);
    EXPECT_FALSE(Hero().isDead());
    EXPECT_EQ(Hero().shapes->curTransformIndex(), -1);
    EXPECT_EQ(Hero().health->curHP(), own);
}

}  // namespace
