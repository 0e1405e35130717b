#include <gmock/gmock.h>

#include "game/battle/control/BaseInputController.h"
#include "game/battle/drops/Falls.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/BaseStateManager.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Skills.h"
#include "game/config/tables/Weapons.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/core/SerializeDataKey.h"
#include "game/level/pickup/BasePickUpController.h"
#include "tests/game/level/LevelTest.h"

using namespace vobrk;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Shot : public BaseSkill {};
const Kinds<BaseSkill>::Of<Shot> shot;

struct PickUpTest : LevelTest {
    PickUpTest() { hand = hero->GetComponent<BasePickUpController>(); }
    bool PickUp() {
        bool isTaken = false;
        InTick([&] { isTaken = hand->PickUp(); });
        return isTaken;
    }
    static void AddPistol() {
        LoadRows<SkillConfig>({{{"Id", "Shot"}, {"ClassName", "Shot"}, {"DamageType", "1"}}});
        LoadRows<SkillContainerConfig>({{{"Id", "Shot"}, {"Skill", "Shot"}}});
        LoadRows<SkillHolderConfig>({{{"Id", "Shots"}, {"SkillContainerName", "Shot"}}});
        LoadRows<WeaponConfig>(
            {{{"WeaponName", "Pistol"}, {"PrefabName", "^^Pistol.prefab"}, {"SkillHolder", "Shots"}}});
        AddTemplate("Pistol",
                    R"({"layer": 20, "parts": ["LvTransform2D", "LvFollowTransform2D", "FastPhysicsItem",
            "SerializeData", "BaseWeapon"], "data": [["WeaponConfig", "Pistol"]]})");
    }
    static void AddCoin() {
        LoadRows<GoldConfig>({{{"ID", "Coin"}, {"PrefabName", "^^Coin.prefab"}, {"Money", "7"}}});
        AddTemplate("Coin", R"({"layer": 22, "parts": ["LvTransform2D", "FastPhysicsItem", "SerializeData",
            "GoldItem"], "data": [["GoldId", "Coin"]]})");
    }
    // Adds another player, who doesn't move.
    PropertyHolder* AddMate(const LvVector2& place) {
        AddTemplate("Mate", R"({"layer": 8, "parts": ["SerializeData", "LvTransform2D", "LvCircleCollider2D",
            "FastPhysicsItem", "BaseStateManager", "CharacterHealth", "EquipmentManager", "BasePickUpController",
            "PropertyHolder"], "data": [["PropertyConfig", "Hero"]]})");
        SceneObject* made = nullptr;
        InTick([&] {
            made = GameResourceManager::LoadSyncAndSyncInstantiate("^^Mate.prefab", place, 0);
            made->GetComponent<PropertyHolder>()->customIndex = 2;
        });
        PlayFor(1);
        return made->GetComponent<PropertyHolder>();
    }
    BasePickUpController* hand;
};

TEST_F(PickUpTest, OneOfTwoGetsTheWeaponThatBothTake) {
    AddPistol();
    PropertyHolder* mate = AddMate({2, 0});
    auto* otherHand = mate->GetComponent<BasePickUpController>();
    InTick([] { Utils::CreateWeapon(*WeaponConfig::Instance->Get("Pistol"), {1, 0}); });
    InTick([&] { otherHand->UpdateBeforeInputController(); });
    Go({0, 0});
    InTick([&] {
        EXPECT_TRUE(hand->PickUp());
        EXPECT_TRUE(otherHand->PickUp());
        EXPECT_FALSE(hero->equipmentManager->weapon);  // it is decided only when both have reached for it
    });
    EXPECT_NE(!hero->equipmentManager->weapon, !mate->equipmentManager->weapon);
}

TEST_F(PickUpTest, ThingsKeptForOnePlayerAreNotTakenByOthers) {
    AddPistol();
    PropertyHolder* mate = AddMate({2, 0});
    auto* otherHand = mate->GetComponent<BasePickUpController>();
    Go({0, 0});
    for (PropertyHolder* buyer : {hero, mate, hero, mate, hero, mate}) {
        InTick([&] {
            ShoppingProtectUtil::Protect(*Utils::CreateWeapon(*WeaponConfig::Instance->Get("Pistol"), {1, 0}),
                                         buyer->index);
        });
        PlayFor(FP::EN1 * 3);
        InTick([&] { otherHand->UpdateBeforeInputController(); });
        InTick([&] {
            hand->PickUp();
            otherHand->PickUp();
        });
        ASSERT_TRUE(buyer->equipmentManager->weapon);
        InTick([&] { buyer->equipmentManager->ThrowCurrentWeapon(); });
    }
}

TEST_F(PickUpTest, GoldComesFromFarther) {
    AddCoin();
    InTick([] { GameResourceManager::LoadSyncAndSyncInstantiate("^^Coin.prefab", {5, 0}, 0); });
    PlayFor(1);
    EXPECT_EQ(hero->money(), 7);
}

TEST_F(PickUpTest, GoldThatFallsForOnePlayerIsLeftToThem) {
    AddCoin();
    GoldFallConfigRow row{};
    row.Gold = {"Coin"};
    row.Probability = {1000};
    row.Num = {1, 1};
    auto fall = [&](int canSee) {
        InTick([&] { Utils::FallGold(row, {3, 0}, 0, 0, canSee); });
        PlayFor(2);
        return hero->money();
    };
    EXPECT_EQ(fall(2), 0);
    EXPECT_EQ(fall(1), 7);
    EXPECT_EQ(fall(-1), 14);  // the same coin again, this time for everybody
}

TEST_F(PickUpTest, UsesTheNearestThingInReach) {
    const PropertyHolder* mate = AddMate({9, 9});
    std::vector<bool> marks;
    Add("Far", "", {FP(3) / 2, 0});
    BaseTrigger* near = Add("Near", "", {1, 0});
    near->onPlayerCanTriggerChange = [&](bool isIt) { marks.push_back(isIt); };
    Go({0, 0});
    EXPECT_TRUE(PickUp());
    EXPECT_THAT(TakeNotes(), ElementsAre("Near 1"));
    for (bool isThere : {true, false}) near->OnPlayerCanTriggerChange(*mate, isThere);
    Go({9, 0});
    EXPECT_FALSE(PickUp());
    EXPECT_THAT(TakeNotes(), IsEmpty());
    EXPECT_THAT(marks, ElementsAre(true, true, true, false));  // another player reached for it meanwhile
}

TEST_F(PickUpTest, OffersNothingWhileTheComputerPlays) {
    Add("Chest", "", {1, 0});
    Go({0, 0});
    EXPECT_EQ(hand->curData.dataType, BasePickUpController::DataType::Trigger);
    bool isOffered = true;
    auto listener = Listener<const BasePickUpController::Data*>([&](auto* data) { isOffered = data; });
    EventDispatcher::Instance().AddListener(EventName::GameEvent::OnPickUpChange, listener);
    for (bool isAway : {true, false}) {
        InTick([&] { hero->inputController->SetAutoHandUp(isAway); });
        PlayFor(FP::Half);
        EXPECT_EQ(isOffered, !isAway);
    }
    EventDispatcher::Instance().RemoveListener(EventName::GameEvent::OnPickUpChange, listener);
}

TEST_F(PickUpTest, ShowsNoHintForThingsThatAreTakenAtOnce) {
    LoadRows<BottleConfig>({{{"ID", "Heart"}, {"IsAutoPickUp", "2"}}});
    BaseTrigger* heart = Add("Heart", "", {5, 0}, Text(R"(["{0}", "Heart"])", SerializeDataKey::BottleKey));
    heart->triggerType = TriggerType::Bottle;
    heart->onTrigger = [heart] { heart->Destroy(); };
    bool isOffered = false;
    auto listener = Listener<const BasePickUpController::Data*>([&](auto* data) { isOffered |= bool(data); });
    EventDispatcher::Instance().AddListener(EventName::GameEvent::OnPickUpChange, listener);
    Go({4, 0});
    EventDispatcher::Instance().RemoveListener(EventName::GameEvent::OnPickUpChange, listener);
    EXPECT_THAT(TakeNotes(), ElementsAre("Heart 1"));
    EXPECT_FALSE(isOffered);
}

TEST_F(PickUpTest, RevivesADeadFriendWhoIsNear) {
    PropertyHolder* mate = AddMate({FP::Half, 0});
    InTick([&] { mate->DestroyProperty(true, false); });
    PlayFor(1);
    ASSERT_TRUE(mate->isDead());

    ASSERT_TRUE(PickUp());
    EXPECT_TRUE(mate->isBeingSaved);
    PlayFor(1);
    Go({3, 0});  // too far away
    EXPECT_FALSE(mate->isBeingSaved);
    PlayFor(1);
    EXPECT_TRUE(mate->isDead());

    Go({0, 0});
    ASSERT_TRUE(PickUp());
    PlayFor(2);
    EXPECT_FALSE(mate->isDead());
    EXPECT_FALSE(mate->isBeingSaved);
}

TEST_F(PickUpTest, APlayerWhoVanishesStopsReviving) {
    PropertyHolder* mate = AddMate({FP::Half, 0});
    InTick([&] { mate->DestroyProperty(true, false); });
    PlayFor(1);
    ASSERT_TRUE(PickUp());
    ASSERT_TRUE(mate->isBeingSaved);
    InTick([&] { hero->SetDisappear(true); });
    PlayFor(3);
    EXPECT_TRUE(mate->isDead());
    EXPECT_FALSE(mate->isBeingSaved);
}

TEST_F(PickUpTest, AFrozenHeroIsNotFreedByPressingTheButtonAtAChest) {
    Add("Chest", "", {1, 0});
    Go({0, 0});
    InTick([&] { hero->stateManager->SetBuffSkillOperationState(OperationMoveState::HardStraight); });
    PlayFor(FP::Half);
    InTick([&] {
        hand->PickUp();
        hand->OnButtonUp();
    });
    EXPECT_FALSE(hero->stateManager->CanMove());
}

TEST_F(PickUpTest, APlayerInAGateDoesNotSetItOffAgain) {
    Add("Gate", R"(, "triggerWay": 1)");
    Go({5, 0});
    EXPECT_THAT(TakeNotes(), Contains("Gate 1"));
    InTick([&] { hero->SetDisappear(true); });
    TakeNotes();
    PlayFor(1);
    EXPECT_THAT(TakeNotes(), IsEmpty());
}

}  // namespace
