#include <gmock/gmock.h>

#include <set>

#include "engine/view/parts/Animator.h"
#include "engine/view/parts/Opacity.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/view/parts/TextRenderer.h"
#include "game/account/UserDataManager.h"
#include "game/battle/buffs/BaseBuffSkill.h"
#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/view/characters/AnimatorCharacterRenderController.h"
#include "game/view/effects/BattleView.h"
#include "game/view/effects/ViewObjects.h"
#include "tests/game/battle/BattleTest.h"
#include "tests/game/view/battle/ShownContent.h"

using namespace vobrk;

namespace {

struct CarriedEffectsTest : ShownContent, BattleTest {
    CarriedEffectsTest() {
        BattleView::Init();
        LoadRows<PropertyConfig>({{{"ID", "Foe"}, {"Strength", "10"}}});
        AddTemplate("Foe", R"({"use": "^^CharacterLook.prefab", "layer": 12,
            "parts": ["SerializeData", ["LvTransform2D", {"isStatic": false}], "LvCircleCollider2D", "FastPhysicsItem",
                      "BaseStateManager", "CharacterHealth", "BasePhysicsController", "PropertyHolder"],
            "data": [["PropertyConfig", "Foe"]],
            "set": {"Render/Sprite/Animator": {"controller": "^^Goblin.controller"}}})");
        AddTemplate("Carried", R"({"view": [["FollowEffect", {"isMirror": true}]]})");
        foe = Spawn("Foe");
        look = foe->GetComponent<AnimatorCharacterRenderController>();
        PlayFor(1);
    }
    SceneObject* Carry(const std::string& name) {
        SceneObject* effect = ViewObjects::LoadSyncAndInstantiate("^^" + name + ".prefab");
        BaseBuffSkillCloneData data;
        data.holder = foe;
        data.baseBuffSkill = &freeze;
        InitCloneObjs(effect, data);
        return effect;
    }
    float AnimatorSpeed() const { return look->renderTra()->GetComponentInChildren<Animator>()->speed; }

    BaseBuffSkill freeze;
    PropertyHolder* foe;
    AnimatorCharacterRenderController* look;
};

TEST_F(CarriedEffectsTest, ACarriedEffectReturnsToItsPoolWithTheBody) {
    Ref<SceneObject> effect = Carry("Carried");
    EXPECT_EQ(effect->Parent(), look->renderTra());
    look->OnCharacterDestroy();
    ASSERT_TRUE(effect);  // it went back to its pool
    EXPECT_FALSE(effect->IsActiveSelf());
    EXPECT_NE(effect->Parent(), look->renderTra());
    EXPECT_EQ(Carry("Carried"), effect.Get());
}

TEST_F(CarriedEffectsTest, OnlyOneOfSeveralEqualEffectsIsShown) {
    std::vector<SceneObject*> poisons = {Carry("Poisoned"), Carry("Poisoned"), Carry("Poisoned")};
    SceneObject* fire = Carry("Burning");
    auto isSeen = [](SceneObject* effect) { return effect->Find("Sprite")->IsActive(); };
    for (size_t last : {1, 2, 0}) {
        EXPECT_EQ(std::ranges::count_if(poisons, isSeen), 1);
        ViewObjects::ReturnGameObject(poisons[last]);
    }
    EXPECT_EQ(std::ranges::count_if(poisons, isSeen), 0);
    EXPECT_TRUE(isSeen(fire));
    EXPECT_TRUE(isSeen(Carry("Poisoned")));  // from the pool
}

TEST_F(CarriedEffectsTest, ABubbleNeverShowsAnotherPlayersText) {
    AddTemplate("lovechat", R"({"view": ["FollowEffect"],
        "kids": [{"n": "Bubble", "view": ["SpriteRenderer"]},
                 {"n": "Letters", "view": [["TextRenderer", {"text": "Love"}]]}]})");
    auto says = [this] {
        SceneObject* effect = Carry("lovechat");
        const std::string text = effect->GetComponentInChildren<TextRenderer>()->text;
        ViewObjects::ReturnGameObject(effect);
        return text;
    };
    auto& texts = UserDataManager::Instance()->loveChat;
    texts[foe->Owner()->name] = "Ann";
    EXPECT_EQ(says(), "Ann");
    texts.clear();
    EXPECT_EQ(says(), "Love");
}

TEST_F(CarriedEffectsTest, ABodyIsFullyVisibleAfterBlinking) {
    SceneObject* effect = Carry("Unhurt");
    auto visible = [&] { return look->renderTra()->GetComponent<Opacity>()->alpha; };
    std::set<bool> seen;
    for (int i = 0; i < 10; i++) {
        PlayFor(FP::EN1 / 2);
        World::Frame(0.05);
        seen.insert(visible() == 1);
    }
    EXPECT_EQ(seen.size(), 2u);
    for (; visible() == 1; World::Frame(0.05)) PlayFor(FP::EN1 / 2);
    ViewObjects::ReturnGameObject(effect);
    EXPECT_EQ(visible(), 1);
}

TEST_F(CarriedEffectsTest, IceBreaksJustBeforeItsBuffEndsOrWithADeath) {
    freeze.duration = 2;
    Ref<SceneObject> ice = Carry("Ice");
    const Ref<SceneObject> picture = ice->Find("Sprite");
    EXPECT_EQ(AnimatorSpeed(), 0);
    PlayFor(FP(3) * FP::Half);
    EXPECT_EQ(AnimatorSpeed(), 0);
    PlayFor(FP(3) * FP::EN1);
    EXPECT_EQ(AnimatorSpeed(), 1);
    const Vector2 place = picture->Position();
    foe->Owner()->SetPosition({3, 0});
    EXPECT_EQ(picture->Position(), place) << "it lies where it broke";
    EXPECT_TRUE(picture->IsActiveSelf());
    PlayFor(1);
    EXPECT_FALSE(picture->IsActiveSelf());
    ViewObjects::ReturnGameObject(ice.Get());

    EXPECT_EQ(Carry("Ice"), ice.Get());
    EXPECT_TRUE(ice->Find("Sprite")->IsActiveSelf());
    EXPECT_EQ(AnimatorSpeed(), 0);
    InTick([&] {
        DamageParam blow;
        blow.damageMin = blow.damageMax = 10;
        foe->health->Damage(blow);
        ice->SetActive(false);  // a dead body's effects are switched off
    });
    EXPECT_EQ(AnimatorSpeed(), 1);
    EXPECT_TRUE(picture->IsActive()) << "its pieces are seen";
    EXPECT_EQ(picture->GetComponent<Animator>()->Current()->name, "Broken");
}

TEST_F(CarriedEffectsTest, RunnersLeaveDustUnlessTheyHaveATrail) {
    SceneObject* dust = Carry("RunSmoke");
    // Lets the foe run and returns whether there is dust. Each puff stays until the next one comes.
    auto isDusty = [this](FP seconds) {
        for (FP time = 0; time < seconds; time += LockvaneManager::DeltaTime()) {
            foe->physicsController->Move({1, 0});
            Play(1);
        }
        return World::Find("Sprite(Clone)") != nullptr;
    };
    EXPECT_FALSE(isDusty(0));
    EXPECT_TRUE(isDusty(1));
    dust->SetActive(false);
    EXPECT_FALSE(World::Find("Sprite(Clone)")) << "the dead have no dust around them";
    dust->SetActive(true);
    foe->trailEffect = "Sparkles";
    EXPECT_FALSE(isDusty(1));
}

}  // namespace
