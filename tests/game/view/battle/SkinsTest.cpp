#include "game/battle/entity/PropertyManager.h"
#include "game/battle/entity/Shapes.h"
#include "game/battle/skills/TransformRowData.h"
#include "game/config/tables/SceneObjects.h"
#include "game/config/tables/Skills.h"
#include "game/lockstep/LvFollowTransform2D.h"
#include "game/view/skins/BaseSkinController.h"
#include "game/view/skins/SkinParticleController.h"
#include "tests/game/battle/BattleTest.h"
#include "tests/game/view/battle/ShownContent.h"

using namespace vobrk;

namespace {

// The local player's hero, with the game's own templates.
struct Wardrobe : ShownContent {
    Wardrobe() {
        LoadRows<SkinConfig>({{{"ID", "Red"},
                               {"PlayerSpritePath", "Heroes/Red"},
                               {"PlayerAnimatorPath", "^^Bowman.controller"},
                               {"WeaponHeight", "250"},
                               {"BulletSpritePath", "Bullets/r1;Bullets/r2"},
                               {"BulletAnimatorPath", "^^Bowman.controller"},
                               {"BulletHitObjPath", "^^Red.prefab"},
                               {"Bullet3SpritePath", "Bullets/r3"},
                               {"Bullet3HitObjPath", "^^Red3.prefab"}},
                              {{"ID", "Blue"}, {"BulletSpritePath", "Bullets/b1;Bullets/b2"}}});
        LockvaneManager::hooks->getInstantiatePlayerObject = [](LvPlayer&) {
            return World::Instantiate("^^Old.prefab");
        };
    }
};

struct SkinsTest : Wardrobe, BattleTest {
    static std::string Controller(const SceneObject& object) {
        auto* animator = object.GetComponentInChildren<Animator>(true);
        return animator->Controller() ? animator->Controller()->FindClip("Run")->sprites[0]->name : "";
    }
};

TEST_F(SkinsTest, AShapeMayHaveItsOwnAndThePlayersComesBack) {
    SkillConfigRow howl{};
    howl.TransformPath = "Goblin";
    PrefabInitConfigRow wolf = *PrefabInitConfig::Instance->Get("Goblin");
    wolf.Value22 = "Red";
    PlayFor(1);
    PropertyHolder& hero = *PropertyManager::Instance()->localPlayer;
    const auto* pivot = hero.Owner()->Find("Weapon_RotateByDirection1")->GetComponent<LvFollowTransform2D>();
    auto look = [&] {
        return Controller(*hero.Owner()->Find("Render")) + " " + pivot->localPosition().y.ToFixed(2);
    };
    const std::string before = look();
    EXPECT_EQ(before, "Old_walk_1 0.00");
    InTick([&] {
        auto shape = std::make_unique<TransformRowData>(&howl);
        shape->prefabInitRow = &wolf;
        hero.shapes->TakeShape(std::move(shape));
    });
    EXPECT_EQ(look(), "Bowman_walk_1 0.25");
    InTick([&] { hero.shapes->ResetTransform(0); });
    EXPECT_EQ(look(), before);
    EXPECT_EQ(hero.skinRow, nullptr);
}

TEST_F(SkinsTest, ReplaceTheTemplatesPicturesInOrder) {
    const std::string part = R"("view": [["SpriteRenderer", {"sprite": "Bullets/own"}],
                                        ["Animator", {"controller": "^^Old.controller"}]])";
    auto wear = [&](const char* kind) {
        AddTemplate(
            kind,
            Text(R"({{"view": [["{0}", {{"spriteRendererArray": [{{"o": "A"}}, {{"o": "B"}}, {{"o": "C"}}],
                "animatorArray": [{{"o": "D"}}, {{"o": "E"}}]}}]],
            "kids": [{{"n": "A", "view": ["SpriteRenderer"]}}, {{"n": "B", "view": ["SpriteRenderer"]}},
                     {{"n": "C", "view": ["SpriteRenderer"]}}, {{"n": "D", {1}}}, {{"n": "E", {1}}}]}})",
                 kind, part));
        return World::Instantiate(Text("^^{0}.prefab", kind))->GetComponent<BaseSkinController>();
    };
    BaseSkinController* skin = wear("BulletSkinController");
    auto sprites = [&] {
        std::string names;
        for (auto& renderer : skin->spriteRendererArray) {
            names += renderer->sprite ? renderer->sprite->name + " " : "- ";
        }
        return names + Controller(*skin->animatorArray[0]->Owner()) + " " +
               Controller(*skin->animatorArray[1]->Owner());
    };
    const std::string own = sprites();
    auto put = [&](const char* name) {
        BaseCloneData data;
        data.skinRow = name ? SkinConfig::Instance->Get(name) : nullptr;
        skin->Init(data);
    };
    put("Red");
    EXPECT_EQ(sprites(), "r1 r2 - Bowman_walk_1 Bowman_walk_1");
    EXPECT_EQ(skin->BulletHitObjPath(), "^^Red.prefab");
    put("Blue");
    EXPECT_EQ(sprites(), "b1 b2 - Bowman_walk_1 Bowman_walk_1");
    skin->ResetObj();
    EXPECT_EQ(sprites(), own);
    put(nullptr);
    EXPECT_EQ(skin->BulletHitObjPath(), "");

    skin = wear("Bullet3SkinController");
    put("Red");
    EXPECT_EQ(skin->BulletHitObjPath(), "^^Red3.prefab");
    put("Blue");
    EXPECT_EQ(skin->skinRow, nullptr) << "the skin has no pictures for this bullet";
}

TEST_F(SkinsTest, ClipsAskForOneParticleOfAKindAtATime) {
    for (const char* name : {"Sparks", "Snow"}) {
        AddTemplate(name, R"({"at": [0, 500], "view": ["ParticleSystem"]})");
    }
    SceneObject* body = World::Create("Body");
    auto* particles = body->AddComponent<SkinParticleController>();
    auto shown = [&] {
        World::Frame(0);
        std::string names;
        for (int i = 0; i < body->ChildCount(); i++) {
            if (body->Child(i)->IsActive()) names += body->Child(i)->name + " ";
        }
        return names;
    };
    particles->OnAnimationEvent("IdleParticle", "^^Sparks.prefab");
    particles->OnAnimationEvent("IdleParticle", "^^Snow.prefab");
    EXPECT_EQ(shown(), "Sparks(Clone) ");
    particles->HideParticle();
    EXPECT_EQ(shown(), "");
    particles->OnAnimationEvent("IdleParticle", "^^Snow.prefab");
    particles->OnAnimationEvent("RunParticle", "^^Sparks.prefab");
    EXPECT_EQ(shown(), "Snow(Clone) Sparks(Clone) ");
}

}  // namespace
