#include "engine/ui/parts/GlidroSequence.h"
#include "engine/view/parts/Animator.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/SceneObjects.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/view/characters/BaseCharacterRenderController.h"
#include "tests/game/battle/BattleTest.h"
#include "tests/game/view/battle/ShownContent.h"

using namespace vobrk;

namespace {

// Bodies that don't move by the usual animator.
struct BodiesTest : ShownContent, BattleTest {
    BodiesTest() {
        LoadRows<PropertyConfig>({{{"ID", "Foe"}, {"Strength", "100"}},
                                  {{"ID", "StoneMecha"}},
                                  {{"ID", "Dummy"}, {"Strength", "100"}}});
    }

    PropertyHolder* Make(const std::string& view, const std::string& data, const std::string& kids) {
        AddTemplate(
            "Foe", Text(R"({{"layer": 12, "parts": ["SerializeData", ["LvTransform2D", {{"isStatic": false}}],
            "LvCircleCollider2D", "FastPhysicsItem", "BaseStateManager", "BaseSkillController", "CharacterHealth",
            "BasePhysicsController", "EquipmentManager", "PropertyHolder"],
            "view": ["SpriteHeightSystem", {0}], "data": [["PropertyConfig", "Foe"]{1}],
            "kids": [{{"n": "ShadowOffset"}}, {{"n": "Render", "kids": [{2}]}}]}})",
                        view, data, kids));
        PropertyHolder* made = Spawn("Foe");
        PlayFor(1);
        return made;
    }
    void Hurt(PropertyHolder& foe, int damage) {
        InTick([&] {
            DamageParam blow;
            blow.damageMin = blow.damageMax = damage;
            foe.health->Damage(blow);
        });
    }
};

TEST_F(BodiesTest, HandsSwingAlongWithTheHammerThatTheyHold) {
    const std::string hand = R"("view": ["GlidroSequence",
        ["GlidroAnimation", {"type": "Rotate", "to": 40, "relative": true, "autoPlay": false}],
        ["GlidroAnimation", {"type": "Rotate", "to": -40, "relative": true, "autoPlay": false}]])";
    PropertyHolder* foe = Make(
        R"("WeaponCharacterRenderController")",
        R"(, ["LeftHammerRender", {"o": "Render/Left"}], ["RightHammerRender", {"o": "Render/Right"}])",
        Text(
            R"({{"n": "Sprite", "view": ["SpriteRenderer"]}}, {{"n": "Left", "at": [-300, 0], {0}}}, {{"n": "Right", {0}}})",
            hand));
    AddTemplate("Hammer",
                R"({"parts": ["SerializeData", "LvTransform2D", "LvFollowTransform2D", "BaseWeapon"],
        "data": [["WeaponConfig", "staff_001Weapon"]],
        "view": [["HammerWeaponRenderController", {"normalGlidroSequence": {"o": "Render/Swing"}, "skillAnimatorTime": 0.4}]],
        "kids": [{"n": "Render", "kids": [{"n": "Swing", "view": ["GlidroSequence",
            ["GlidroAnimation", {"type": "Rotate", "to": 60, "autoPlay": false}],
            ["GlidroAnimation", {"type": "Rotate", "to": -50, "duration": 1.5, "autoPlay": false}],
            ["GlidroAnimation", {"type": "Rotate", "to": 0, "duration": 1.5, "autoPlay": false}]]}]}]})");
    InTick([&] {
        auto* hammer = GameResourceManager::LoadSyncAndSyncInstantiate("^^Hammer.prefab", {}, 0)
                           ->GetComponent<BaseWeapon>();
        foe->equipmentManager->PickUpEquipment(*hammer, false, false);
    });
    PlayFor(FP::EN1);
    const SceneObject& left = *foe->Owner()->Find("Render/Left");
    auto tell = [&](std::string_view event) {
        EventDispatcher::Instance().Dispatcher(Text("{0}{1}", event, foe->index));
    };
    // The hammer's move lasts 0.4 s, and 0.15 s of that are the blow. The hand waits for a third of the blow.
    tell(EventName::GameEvent::OnHammerWeaponUse);
    World::Frame(0.04);
    EXPECT_NEAR(left.localRotation, 0, 0.1);
    World::Frame(0.05);
    EXPECT_GT(left.localRotation, 10);
    tell(EventName::GameEvent::OnHammerWeaponStop);
    EXPECT_EQ(left.localRotation, 0);
    EXPECT_EQ(left.localPosition, (Vector2{-0.3f, 0}));
}

TEST_F(BodiesTest, AReusedBodyGetsItsTemplatesSizeBack) {
    PropertyHolder* foe = Make(R"("AnimatorCharacterRenderController")", "",
                               R"({"n": "Sprite", "at": [0, 200], "view": ["SpriteRenderer"]})");
    const SceneObject& sprite = *foe->Owner()->Find("Render/Sprite");
    PrefabInitConfigRow small{}, plain{};
    small.Value2 = {750, 750, 0, 500};
    auto* look = foe->Owner()->GetComponent<IPrefabLook>();
    look->Init(small);
    EXPECT_EQ(foe->Owner()->localScale, (Vector2{0.75f, 0.75f}));
    EXPECT_EQ(sprite.localPosition, (Vector2{0, 0.5f}));
    look->Init(plain);
    EXPECT_EQ(foe->Owner()->localScale, (Vector2{1, 1}));
    EXPECT_EQ(sprite.localPosition, (Vector2{0, 0.2f}));
}

TEST_F(BodiesTest, ADummyOnlyShowsThatItWasHit) {
    PropertyHolder* foe = Spawn("Dummy");
    PlayFor(FP::EN1);
    const SceneObject& render = *foe->Owner()->Find("Render");
    Hurt(*foe, 1);
    World::Frame(0.01);
    EXPECT_EQ(render.GetComponentInChildren<Animator>()->Current()->name, "BeHit");
    EXPECT_EQ(render.GetComponentInChildren<SpriteRenderer>()->SharedMaterial(), nullptr);
}

TEST_F(BodiesTest, ASkeletonMovesItsParts) {
    PropertyHolder* foe = Make(
        R"(["SkelvCharacterRenderController", {"moveDirectionAnimatorParams": [1]}])",
        R"(, ["Skelv", {"o": "Render/Skelv"}])",
        R"({"n": "Sprite", "view": ["SpriteRenderer"]}, {"n": "Skelv", "view": ["Skeleton", "Animator"]})");
    PrefabInitConfigRow row{};
    row.SkelvPath = "^^StoneGuardSkeletonData.asset";
    row.Value2 = {1000, 1000, 0, 100};
    foe->Owner()->GetComponent<IPrefabLook>()->Init(row);
    World::Frame(0);
    const SceneObject& skeleton = *foe->Owner()->Find("Render/Skelv");
    EXPECT_EQ(skeleton.localPosition, (Vector2{0, 0.1f}));
    ASSERT_EQ(skeleton.ChildCount(), 1);
    const SceneObject& arm = *skeleton.Child(0)->Find("Torso/Left");
    const float rest = arm.localRotation;
    Hurt(*foe, 1);
    World::Frame(0.1);
    EXPECT_EQ(skeleton.GetComponent<Animator>()->Current()->name, "BeHit");
    EXPECT_NE(arm.localRotation, rest);
    Hurt(*foe, 100);
    PlayFor(2);
    EXPECT_EQ(skeleton.GetComponent<Animator>()->Current()->name, "Dead");
    EXPECT_EQ(arm.GetComponent<SpriteRenderer>()->SharedMaterial()->name, "ImageGrey");
}

TEST_F(BodiesTest, AMechaWalksWithItsPilot) {
    PropertyHolder* rider =
        Make(R"("AnimatorCharacterRenderController")", "", R"({"n": "Sprite", "view": ["SpriteRenderer"]})");
    PropertyHolder* mecha = Spawn("StoneMecha");
    InTick([&] { InitCloneObjs(mecha->Owner(), rider->holderCloneData); });
    EXPECT_EQ(rider->Owner()->Find("Render/Sprite")->GetComponent<SpriteRenderer>()->color.a, 0);
    InTick([&] { rider->lvTransform2D()->SetPosition({-2, 1}); });
    Play(1);
    EXPECT_EQ(mecha->pos(), rider->pos());
    rider->physicsController->direction1RotationZ = 180;
    rider->speed = 4;
    rider->physicsController->Move({-1, 0});
    World::Frame(0);
    EXPECT_EQ(mecha->Owner()->Position(), rider->Owner()->Position());
    const SceneObject& render = *mecha->Owner()->Find("Render");
    EXPECT_EQ(render.GetComponentInChildren<Animator>()->Current()->name, "Run");
    EXPECT_EQ(render.localScale.x, -1);
    InTick([&] { mecha->ArmourHolderDestroy(); });
    EXPECT_EQ(rider->Owner()->Find("Render/Sprite")->GetComponent<SpriteRenderer>()->color.a, 1);
}

TEST_F(BodiesTest, AFoeKeepsLookingWhereItRanUntilItAimsElsewhere) {
    PropertyHolder* foe =
        Make(R"("AnimatorCharacterRenderController")", "", R"({"n": "Sprite", "view": ["SpriteRenderer"]})");
    BasePhysicsController& body = *foe->physicsController;
    auto looksLeft = [&] {
        World::Frame(0);
        return foe->Owner()->Find("Render")->localScale.x < 0;
    };
    foe->speed = 4;
    body.Move({-1, 0});
    EXPECT_TRUE(looksLeft());
    Play(1);
    EXPECT_TRUE(looksLeft()) << "it stands still";
    foe->speed = 0;
    body.Move({1, 0});
    EXPECT_TRUE(looksLeft()) << "it is too slow to run";
    body.direction1RotationZ = 10;
    EXPECT_FALSE(looksLeft());
}

TEST_F(BodiesTest, EachStateOfItsHealthHasAPicture) {
    PropertyHolder* foe =
        Make(R"(["ChangeAISpriteController", {"ModifyType": 1, "SpriteRen": {"o": "Render/Sprite"},
        "dataList": [{"MinValue": 0, "MaxValue": 99, "SpritePath": "Objects/cracked"},
                     {"MinValue": 50, "MaxValue": 200, "SpritePath": "Objects/whole"}]}])",
             "", R"({"n": "Sprite", "view": ["SpriteRenderer"]})");
    const auto* shown = foe->Owner()->Find("Render/Sprite")->GetComponent<SpriteRenderer>();
    EXPECT_EQ(shown->sprite->name, "whole");
    Hurt(*foe, 20);
    World::Frame(0);
    EXPECT_EQ(shown->sprite->name, "whole") << "the last that fits";
    Hurt(*foe, 40);
    World::Frame(0);
    EXPECT_EQ(shown->sprite->name, "cracked");
}

}  // namespace
