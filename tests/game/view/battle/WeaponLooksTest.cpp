#include <gtest/gtest.h>

#include "engine/ui/parts/GlidroSequence.h"
#include "engine/view/SoundPlayer.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/World.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
#include "game/battle/drops/Items.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/config/tables/Weapons.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/view/effects/BattleView.h"
#include "tests/game/battle/BattleTest.h"
#include "tests/game/view/battle/ShownContent.h"

using namespace vobrk;

namespace {

struct Content : ShownContent {
    Content() {
        BattleView::Init();
        SoundPlayer::StaySilent();
    }
};

// An entity that carries one of the game's weapons.
struct WeaponLooksTest : Content, BattleTest {
    WeaponLooksTest() {
        LoadRows<PropertyConfig>({{{"ID", "Hero"}, {"Strength", "10"}}});
        AddEntity(
            "Hero",
            R"("BaseSkillController", "CharacterHealth", "BasePhysicsController", "EquipmentManager",)");
        hero = Spawn("Hero");
        PlayFor(1);
    }

    SceneObject* Take(const std::string& id) {
        SceneObject* made = nullptr;
        InTick([&] { made = Utils::CreateWeapon(*WeaponConfig::Instance->Get(id), {}); });
        PlayFor(FP::EN1);
        EXPECT_TRUE(IsSeen(*made, "Glow"));
        weapon = made->GetComponent<BaseWeapon>();
        InTick([&] { hero->equipmentManager->PickUpEquipment(*weapon, false, false); });
        PlayFor(FP::EN1);
        EXPECT_FALSE(IsSeen(*made, "Glow"));
        return made;
    }
    void Kill() {
        InTick([&] {
            DamageParam blow;
            blow.damageMin = blow.damageMax = 10;
            hero->health->Damage(blow);
        });
    }
    static bool IsSeen(const SceneObject& object, const char* path) {
        const SceneObject* part = object.Find(path);
        return part && part->IsActive();
    }

    PropertyHolder* hero;
    BaseWeapon* weapon = nullptr;
};

TEST_F(WeaponLooksTest, ABowShowsHowFarItIsDrawn) {
    SceneObject* bow = Take("bow_001Weapon");
    EXPECT_FALSE(IsSeen(*bow, "Render/Arrow"));
    InTick([&] { weapon->StartAccumulator(0); });
    PlayFor(FP::EN1);
    ASSERT_TRUE(IsSeen(*bow, "Render/Arrow"));
    const float soon = bow->Find("Render/Arrow")->localPosition.x;
    PlayFor(FP::Half);
    EXPECT_LT(bow->Find("Render/Arrow")->localPosition.x, soon);
    InTick([&] { weapon->StopAccumulator(0); });
    PlayFor(FP::EN1);
    EXPECT_FALSE(IsSeen(*bow, "Render/Arrow"));
}

TEST_F(WeaponLooksTest, AGunIsOpenWhileItReloads) {
    SceneObject* gun = Take("shotgun_001Weapon");
    weapon->skillContainer->bulletNumSkillCondition->curCilp = 0;
    InTick([&] { weapon->Reload(); });
    PlayFor(FP::Half);
    EXPECT_TRUE(IsSeen(*gun, "Render/Reload"));
    EXPECT_FALSE(IsSeen(*gun, "Render/Swing"));
    EXPECT_NEAR(gun->Find("Render/Reload")->localRotation, 45, 0.1);
    PlayFor(1);
    EXPECT_FALSE(IsSeen(*gun, "Render/Reload"));
    EXPECT_TRUE(IsSeen(*gun, "Render/Swing"));
}

TEST_F(WeaponLooksTest, ARevivedHeroTakesItUpAgain) {
    SceneObject* staff = Take("staff_001Weapon");
    hero->index = 1;  // only players can be revived
    Kill();
    ASSERT_TRUE(hero->Owner()->Find("Fall"));
    InTick([&] {
        hero->Reborn(true, true);
        staff->SetActive(false);  // another weapon takes its place
    });
    World::Frame(0.1);
    EXPECT_FALSE(hero->Owner()->Find("Fall"));
}

TEST_F(WeaponLooksTest, FallsFromADeadHand) {
    SceneObject* staff = Take("staff_001Weapon");
    Kill();
    ASSERT_TRUE(hero->isDead());
    EXPECT_FALSE(IsSeen(*staff, "Render"));
    const SceneObject* fallen = hero->Owner()->Find("Fall");
    ASSERT_TRUE(fallen);
    World::Frame(0.1);
    EXPECT_GT(fallen->localPosition.y, 0);
    InTick([&] { hero->equipmentManager->ThrowEquipment(*weapon); });
    EXPECT_TRUE(IsSeen(*staff, "Render")) << "it lies on the ground";
    EXPECT_FALSE(hero->Owner()->Find("Fall"));
}

// The hammer is raised in 0.1 s and held. It comes down to -50 degrees, no matter how far it was raised.
TEST_F(WeaponLooksTest, AChargedHammerComesDownWhenItIsLetGo) {
    AddTemplate("Hammer",
                R"({"parts": ["SerializeData", "LvTransform2D", "LvFollowTransform2D", "BaseWeapon"],
        "data": [["WeaponConfig", "bow_001Weapon"]],
        "view": [["HammerWeaponRenderController", {"normalGlidroSequence": {"o": "Render/Swing"},
                  "accumlateGlidroSequence": {"o": "Render/Charge"}}]],
        "kids": [{"n": "Render", "kids": [
          {"n": "Swing", "view": ["GlidroSequence",
            ["GlidroAnimation", {"type": "Rotate", "to": 60, "autoPlay": false}],
            ["GlidroAnimation", {"type": "Rotate", "to": -50, "autoPlay": false}]]},
          {"n": "Charge", "view": [["GlidroSequence", {"relative": true}],
            ["GlidroAnimation", {"type": "Rotate", "to": 60, "relative": true, "autoPlay": false}],
            ["GlidroAnimation", {"type": "Rotate", "to": 20, "relative": true, "autoPlay": false}],
            ["GlidroAnimation", {"type": "Rotate", "to": -130, "relative": true, "autoPlay": false}]]}]}]})");
    SceneObject* hammer = nullptr;
    InTick([&] { hammer = GameResourceManager::LoadSyncAndSyncInstantiate("^^Hammer.prefab", {}, 0); });
    weapon = hammer->GetComponent<BaseWeapon>();
    PlayFor(FP::EN1);
    InTick([&] { hero->equipmentManager->PickUpEquipment(*weapon, false, false); });
    int blows = 0;
    const std::string event = Text("{0}{1}", EventName::GameEvent::OnHammerWeaponUse, hero->index);
    EventDispatcher::Instance().AddListener(event, Listener<>([&] { blows++; }));
    const SceneObject& head = *hammer->Find("Render/Charge");

    InTick([&] { weapon->StartAccumulator(0); });
    PlayFor(FP(4) * FP::EN1);
    EXPECT_GT(head.localRotation, 60);
    InTick([&] { weapon->EndAccumulator(0); });
    PlayFor(FP::Half);
    EXPECT_NEAR(head.localRotation, -50, 0.1);
    EXPECT_EQ(blows, 1);
}

TEST_F(WeaponLooksTest, ASpareWeaponHangsOnTheBackUntilItIsThrown) {
    AddTemplate("Bearer", R"({"use": "^^CharacterLook.prefab",
        "parts": ["SerializeData", "LvTransform2D", "LvCircleCollider2D", "FastPhysicsItem", "BaseStateManager",
                  "BaseSkillController", "CharacterHealth", "BasePhysicsController", "EquipmentManager",
                  "PropertyHolder"],
        "data": [["PropertyConfig", "Hero"]]})");
    hero = Spawn("Bearer");
    EquipmentManager& pack = *hero->equipmentManager;
    InTick([&] { pack.ChangeExtraWeaponMaxNum(1); });
    const SceneObject* bow = Take("bow_001Weapon");
    const size_t pictures = bow->GetComponentsInChildren<SpriteRenderer>(true).size();
    Take("shotgun_001Weapon");
    EXPECT_EQ(bow->GetComponentsInChildren<SpriteRenderer>(true).size(), pictures - 1);
    InTick([&] { pack.ChangeExtraWeaponMaxNum(-1); });
    EXPECT_EQ(bow->GetComponentsInChildren<SpriteRenderer>(true).size(), pictures);
}

}  // namespace
