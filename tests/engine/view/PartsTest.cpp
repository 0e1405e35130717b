/*
 * Builds small scenes in the World, moves time on by hand and checks what the view parts make of
 * them. Some tests open a stage in memory and read pixels, its description or its list of drawn
 * parts; the others look only at the state of the parts. World::Frame runs a whole frame, while
 * the animation tests mostly call Animator::Step themselves to hit exact moments. Changes to a
 * scene show in the pixels only after another frame.
 */
#include <gmock/gmock.h>

#include <random>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Kinds.h"
#include "engine/view/SpriteAtlas.h"
#include "engine/view/parts/Animator.h"
#include "engine/view/parts/Camera.h"
#include "engine/view/parts/LineRenderer.h"
#include "engine/view/parts/Opacity.h"
#include "engine/view/parts/ParticleSystem.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/view/parts/Stage.h"
#include "engine/view/parts/TextRenderer.h"
#include "engine/world/PlayableDirector.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace vobrk {
namespace {

// The world is reached through static calls and outlasts the fixture, so each test has to quit it
// or its objects would turn up in the next.
class Parts : public testing::Test {
protected:
    ~Parts() override { World::Quit(); }
    // With an orthographicSize of 4.5 the 90 rows show 9 units, which makes 10 pixels a unit, and
    // the camera looks at pixel 80, 45.
    static void OpenStage() { Stage::Open(Screen::InMemory(160, 90)); }
    static SceneObject* Make(const std::string& text) {
        return World::Instantiate(std::make_shared<Template>("Test", text));
    }
    static Pixel At(int x, int y) { return Stage::TheScreen().Capture().At(x, y); }
};

struct Broken : Renderer {
    void Draw(SpriteBatch&, const Affine&) override { throw std::runtime_error("broken"); }
    std::string Describe() const override { return "broken"; }
};

// Places are given in thousandths, so 1000 is 1.00 in the description. What stands under "view" is
// made only while a stage is open.
constexpr const char* hero = R"({
    "kids": [{"n": "Sprite", "at": [1000, 0], "view": [["SpriteRenderer", {"sprite": "Nobody/hero_stand", "color": "#FF0000"}]]},
             {"n": "Name", "view": [["TextRenderer", {"text": "勇者"}]]}]})";

TEST_F(Parts, ARunWithoutAViewHasNoneOfThem) {
    EXPECT_TRUE(Make(hero)->GetComponentsInChildren<Renderer>().empty());
    OpenStage();
    // Nothing destroys the first instance, yet it adds no lines to the description, because it was
    // made without its view parts.
    Make(hero);
    World::Frame(0.1);
    EXPECT_EQ(Stage::Describe(),
              "Test(Clone)/Sprite at 1.00, 0.00: [hero_stand]\nTest(Clone)/Name at 0.00, 0.00: \"勇者\"\n");
}

TEST_F(Parts, TheCameraShowsWhatItFollows) {
    OpenStage();
    auto* camera = World::Create("camera")->AddComponent<Camera>();
    camera->orthographicSize = 4.5f;  // 10 pixels a unit
    camera->background = {0, 0, 0, 1};
    SceneObject* hero = World::Create("hero");
    auto* line = hero->AddComponent<LineRenderer>();
    line->points = {{-1, 0}, {1, 0}};
    // Two units long and one wide, the line covers pixels 70 to 90 across and 40 to 50 down once
    // it is centred; the dark pixels checked below lie 5 beyond its edges.
    line->startWidth = line->endWidth = 1;
    World::Create("broken")->AddComponent<Broken>();
    camera->follow = hero;
    hero->SetPosition({100, 50});
    World::Frame(0.1);
    EXPECT_EQ(At(80, 45), (Pixel{255, 255, 255, 255})) << "a broken part doesn't hide the others";
    EXPECT_EQ(At(95, 45).r, 0);
    EXPECT_EQ(At(80, 55).r, 0);
    // One unit to the right of the centre is 10 pixels: 80 + 10 = 90.
    EXPECT_EQ(camera->ToScreen({160, 90}) * Vector2(101, 50), (Vector2{90, 45}));
}

// The stage keeps its list, and must not miss anything that happens to the objects.
TEST_F(Parts, AreDrawnInTheOrderOfTheirObjects) {
    OpenStage();
    World::Create("camera")->AddComponent<Camera>();
    // The default seed gives the same sequence in every run, so a failure can be repeated, and the
    // step in its message tells when it came.
    std::minstd_rand random;
    std::vector<Ref<SceneObject>> all;
    auto any = [&] { return all[random() % all.size()].Get(); };
    for (int i = 0; i < 40; i++) {
        // Every fourth object is a root. The first has to be one, as any() can't choose from an
        // empty list.
        all.emplace_back(World::Create("one", i % 4 ? any() : nullptr));
        // Two renderers each, so that the order of parts within one object is tested too, and case
        // 1 can switch one off while the other stays on.
        for (int part = 0; part < 2; part++) all.back()->AddComponent<LineRenderer>();
    }
    for (int step = 0; step < 2000; step++) {
        SceneObject *one = any(), *other = any();
        // An object counts as lying in itself. This keeps case 3 from hanging an object beneath
        // itself or its own descendant, which would close the chain of parents into a ring.
        auto liesIn = [](const SceneObject* object, const SceneObject* outer) {
            while (object && object != outer) object = object->Parent();
            return object != nullptr;
        };
        switch (random() % 6) {
            case 0:
                one->SetActive(!one->IsActiveSelf());
                break;
            case 1:
                one->GetComponents<Renderer>()[1]->SetEnabled(random() % 2);
                break;
            case 2:
                one->SetSiblingIndex(static_cast<int>(random() % 5));
                break;
            case 3:
                if (!liesIn(other, one)) one->SetParent(other);
                break;
            case 4:
                one->SetParent(nullptr);
                break;
            case 5:
                if (step % 5 == 0) World::KeepAcrossScenes(one);
                break;
        }
        // Up to eight changes pile up between two frames, so the stage has to cope with several at
        // once and not just with one at a time.
        if (step % 8) continue;
        World::Frame(0.1);
        auto seen = World::FindComponents<Renderer>();
        // Disabled renderers are found by the search but not drawn. The rest must match in order
        // as well as in content, since whole lists are compared.
        std::erase_if(seen, [](Renderer* renderer) { return !renderer->IsEnabled(); });
        ASSERT_EQ(Stage::Drawn(), seen) << step;
    }
}

TEST_F(Parts, TheCameraGlidesWhenAskedAndShowsNothingBeyondItsBorders) {
    auto* camera = World::Create("camera")->AddComponent<Camera>();
    camera->orthographicSize = 4.5f;  // 16 by 9 units
    SceneObject *hero = World::Create("hero"), *other = World::Create("other"),
                *level = World::Create("level");
    hero->SetPosition({100, 50});
    camera->follow = hero;
    World::Frame(0.1);
    EXPECT_EQ(camera->Owner()->Position(), (Vector2{100, 50}));
    // Set before the new target, so that the change from hero to other is the one that glides.
    camera->glidesToNext = true;
    camera->follow = other;
    World::Frame(0.1);
    // The distance left shrinks exponentially: 100 * e^(-5 * 0.1) = 60.65. After 30 more frames it
    // is about 0.00002, well within the tolerance below.
    EXPECT_NEAR(camera->Owner()->Position().x, 60.65, 0.01);
    for (int i = 0; i < 30; i++) World::Frame(0.1);
    EXPECT_NEAR(camera->Owner()->Position().x, 0, 0.001);
    camera->follow = hero;
    World::Frame(0.1);
    EXPECT_EQ(camera->Owner()->Position().x, 100) << "it glides only once";

    // The level's upper right corner stays in that of the screen; its height doesn't fill it.
    level->SetPosition({80, 50});
    // The level now spans 65 to 95 across and 47.5 to 52.5 up. Around the hero at 100 the camera
    // would show 92 to 108, so it is held back to a centre of 87, whose right edge is 95. The
    // level's 5 units are less than the 9 shown, so it is centred in height. No frame runs in
    // between: ToScreen heeds the borders by itself.
    level->localScale = {30, 5};
    camera->borders = level;
    Affine toScreen = camera->ToScreen({160, 90});
    EXPECT_NEAR((toScreen * Vector2{95, 50}).x, 160, 0.01);
    EXPECT_NEAR((toScreen * Vector2{95, 50}).y, 45, 0.01);
}

TEST_F(Parts, WhatIsBeneathAMirroredObjectIsMirrored) {
    SceneObject* body = World::Create("body");
    body->localScale = {-1, 1};
    SceneObject* arm = World::Create("arm", body);
    arm->localRotation = 90;
    SceneObject* hand = World::Create("hand", arm);
    // The arm's quarter turn takes (1, 0.5) to (-0.5, 1), then the body's mirroring makes it (0.5,
    // 1). In the other order the result would differ.
    hand->localPosition = {1, 0.5f};
    EXPECT_NEAR(hand->Position().x, 0.5, 1e-5);
    EXPECT_NEAR(hand->Position().y, 1, 1e-5);
    // Setting a world position has to undo the same steps backwards: (3, 4) is mirrored to (-3, 4)
    // and turned back to a local (4, 3).
    hand->SetPosition({3, 4});
    EXPECT_NEAR(hand->Position().x, 3, 1e-5);
    EXPECT_NEAR(hand->Position().y, 4, 1e-5);
}

TEST_F(Parts, AGroupIsSeeThroughTogetherAndBoundsFollowThePlace) {
    OpenStage();
    auto* camera = World::Create("camera")->AddComponent<Camera>();
    camera->orthographicSize = 4.5f;  // 10 pixels a unit
    camera->background = {0, 0, 0, 1};
    SceneObject* tree = World::Create("tree");
    auto* group = tree->AddComponent<Opacity>();
    SceneObject* crown = World::Create("crown", tree);
    auto* line = crown->AddComponent<LineRenderer>();
    line->points = {{-1, 0}, {1, 0}};
    line->startWidth = line->endWidth = 1;
    auto* inner = crown->AddComponent<Opacity>();
    // Runs a frame first, because the pixel shows a changed alpha only once it has been drawn
    // again.
    auto shown = [&] {
        World::Frame(0.1);
        return At(80, 45).r;
    };
    group->alpha = 0.5f;
    EXPECT_EQ(shown(), 128);
    // Nested alphas multiply: 0.5 * 0.5 of 255 gives 64. A disabled Opacity counts as fully
    // opaque, so the steps after this return to 128 and then 255.
    inner->alpha = 0.5f;
    EXPECT_EQ(shown(), 64);
    group->SetEnabled(false);
    EXPECT_EQ(shown(), 128);
    inner->SetEnabled(false);
    EXPECT_EQ(shown(), 255);

    // Some frames aren't drawn.
    group->SetEnabled(true);
    group->alpha = 0;
    // With the line off there is nothing of the group to draw in this frame. The alpha of 0 it had
    // then must not stick once the line and the alpha are back.
    line->SetEnabled(false);
    World::Frame(0.1);
    line->SetEnabled(true);
    group->alpha = 1;
    EXPECT_EQ(shown(), 255);

    auto* sprite = crown->AddComponent<SpriteRenderer>();
    sprite->sprite = SpriteAtlas::Find("Nobody/crown");  // 1.5 units each way
    tree->localPosition = {10, 0};
    tree->localScale = {-2, 1};
    crown->localRotation = 90;
    // The quarter turn leaves a square's size alone and the scale of -2 doubles its width to 3,
    // which must not come out negative. Around x = 10 that begins at 8.5.
    Rect bounds = sprite->Bounds();
    EXPECT_NEAR(bounds.x, 8.5, 1e-5);
    EXPECT_NEAR(bounds.y, -0.75, 1e-5);
    EXPECT_NEAR(bounds.width, 3, 1e-5);
}

// Sits on the same object as the Animator and gathers the events it raises, each followed by a
// space, so that several in one step would show.
struct Hearing : Component, IAnimationEvents {
    std::string heard;
    void OnAnimationEvent(const std::string& name, const std::string& value) override {
        heard += name + value + " ";
    }
};

TEST_F(Parts, ClipsRaiseTheirEventsOnceARound) {
    auto* animator = World::Create("walker")->AddComponent<Animator>();
    auto* ears = animator->Owner()->AddComponent<Hearing>();
    animator->SetController(std::make_shared<AnimatorController>(Json::Parse(
        R"({"clips": [{"name": "Walk", "sprites": "Nobody/walk", "seconds": 1, "loop": true,
                       "events": [[0, "Step", "Left"], [0.5, "Step", "Right"]]}]})",
        "Test")));
    // The steps end at 0.375, 0.75, 1.125, 1.5 and 1.875 seconds. The fourth stops exactly on the
    // event at 0.5 of the second round and raises nothing; the event belongs to the step that
    // starts there, so it is raised once and not twice.
    std::string expected[] = {"StepLeft ", "StepRight ", "StepLeft ", "", "StepRight "};
    for (auto& heard : expected) {
        animator->Step(0.375f);
        EXPECT_EQ(std::exchange(ears->heard, ""), heard);
    }
}

TEST_F(Parts, ABodyThatStandsBreathes) {
    auto* animator = World::Create("sleeper")->AddComponent<Animator>();
    auto* renderer = animator->Owner()->AddComponent<SpriteRenderer>();
    animator->SetController(std::make_shared<AnimatorController>(Json::Parse(
        R"({"clips": [{"name": "Idle", "sprites": "Nobody/stand", "seconds": 2, "loop": true, "breath": 0.1}]})",
        "Test")));
    // Over the 2 seconds the growth rises to the full breath of 0.1 at the middle and is back at 0
    // when the clip loops, so there is no jump.
    for (float growth : {0.05f, 0.1f, 0.05f, 0.0f}) {
        animator->Step(0.5f);
        EXPECT_NEAR(renderer->pose.growth, growth, 0.001f);
    }
}

TEST_F(Parts, ParticlesComeFlyAndEnd) {
    auto* sparks = World::Create("sparks")->AddComponent<ParticleSystem>();
    sparks->rate = 100;
    sparks->seconds = 0.5f;
    // Three frames of 0.1 seconds at a rate of 100 make 30 particles. The later 20 frames run far
    // past the 0.5 seconds of emission, so the last ones have died as well.
    for (int i = 0; i < 3; i++) World::Frame(0.1);
    EXPECT_EQ(sparks->Describe(), "30 particles");
    for (int i = 0; i < 20; i++) World::Frame(0.1);
    EXPECT_FALSE(sparks->IsPlaying());
    EXPECT_EQ(sparks->Describe(), "0 particles");
}

TEST_F(Parts, ABurstBeginsWhereItsObjectHasBeenPut) {
    OpenStage();
    auto* camera = World::Create("camera")->AddComponent<Camera>();
    camera->orthographicSize = 4.5f;  // 10 pixels a unit
    camera->background = {0, 0, 0, 1};
    SceneObject* burst = Make(R"({"view": [["ParticleSystem",
        {"burst": 1, "rate": 0, "speed": [0, 0], "size": [2, 2], "lifetime": [9, 9], "endColor": "#FFFFFF"}]]})");
    // Moved after it was made but before its first frame: the burst must wait for that frame, or
    // it would appear at the origin. Its one still particle is 20 pixels wide around 80 + 30 =
    // 110.
    burst->SetPosition({3, 0});
    World::Frame(0.1);
    EXPECT_EQ(At(110, 45), (Pixel{255, 255, 255, 255}));
    EXPECT_EQ(At(80, 45).r, 0);
}

TEST_F(Parts, AVariantKeepsWhatItDoesNotSay) {
    auto make = [](const std::string& name, const std::string& text) {
        // The lambda copies the name and text, as it may be called after these references have
        // gone.
        AssetPackage::Default().AddMade("^^" + name + ".prefab",
                                        [=] { return std::make_shared<Template>(name, text); });
        return World::Instantiate("^^" + name + ".prefab");
    };
    // Comes first because the variant refers to it by name.
    make(
        "Base",
        R"({"parts": [["LineRenderer", {"color": "#FF0000", "endColor": "#00FF00", "startWidth": 2, "endWidth": 1}],
                              ["ParticleSystem", {"color": "#FF0000"}]]})");
    SceneObject* variant = make("Variant", R"({"use": "^^Base.prefab", "set": {
        "LineRenderer": {"color": "#0000FF", "startWidth": 3}, "ParticleSystem": {"color": "#0000FF"}}})");
    const auto& line = *variant->GetComponent<LineRenderer>();
    // The base states this end colour, so it survives the variant's new start colour. The
    // particles' base states none, so theirs follows the variant's blue, faded to an alpha of 0.
    EXPECT_EQ(line.endColor, (Color{0, 1, 0, 1}));
    EXPECT_EQ(line.endWidth, 1);
    EXPECT_EQ(variant->GetComponent<ParticleSystem>()->endColor, (Color{0, 0, 1, 0}));
    // The package isn't part of the world, so the fixture's Quit is not relied on to remove these
    // templates.
    AssetPackage::Default().Clear();
}

// Gives each test a hero whose controller has a clip chosen by number, a looping one with its
// speed in a parameter, and one started by a trigger that leads back to Idle. Run shows each of
// its 4 frames for 0.1 seconds, Open each of its 2 for 0.5.
class Animation : public Parts {
protected:
    Animation() {
        auto json = Json::Parse(R"({
            "parameters": {"param": 0, "runSpeed": 1.0, "open": "trigger"},
            "clips": [{"name": "Idle", "when": {"param": 0}, "sprites": "Hero/idle"},
                      {"name": "Run", "when": {"param": 1}, "sprites": "Hero/run_*", "frames": 4, "seconds": 0.4, "loop": true,
                       "speed": "runSpeed"},
                      {"name": "Open", "when": {"open": 1}, "sprites": "Hero/open_*", "frames": 2, "seconds": 1, "next": "Idle"}]})",
                                "Hero.controller");
        SceneObject* object = World::Create("hero");
        renderer = object->AddComponent<SpriteRenderer>();
        animator = object->AddComponent<Animator>();
        animator->SetController(std::make_shared<AnimatorController>(json));
    }
    // A step of 0 seconds lets changed parameters take effect without moving the clip on.
    std::string After(float seconds) {
        animator->Step(seconds);
        return renderer->sprite->name;
    }
    const int param = Animator::StringToId("param"), runSpeed = Animator::StringToId("runSpeed"),
              open = Animator::StringToId("open");
    SpriteRenderer* renderer;
    Animator* animator;
};

TEST_F(Animation, ParametersChooseTheClipAndItsSpeed) {
    EXPECT_EQ(renderer->sprite->name, "idle");
    animator->SetInteger(param, 1);
    EXPECT_EQ(After(0), "run_1");
    EXPECT_EQ(After(0.15f), "run_2");
    // 0.15 + 0.4 = 0.55 seconds, which is 0.15 into the second round.
    EXPECT_EQ(After(0.4f), "run_2") << "it loops";
    animator->SetFloat(runSpeed, 2);
    // At double speed 0.1 seconds count as 0.2, so the clip stands at 0.35, in its fourth frame.
    EXPECT_EQ(After(0.1f), "run_4");
    animator->SetInteger(param, 7);
    EXPECT_EQ(After(0), "run_4") << "no clip waits for this value";
    EXPECT_FLOAT_EQ(animator->Controller()->FindClip("Run")->length, 0.4f);
    EXPECT_FALSE(animator->HasParameter(Animator::StringToId("Param")));
}

TEST_F(Animation, ATriggerCountsOnceAndItsClipLeadsOn) {
    animator->SetTrigger(open);
    EXPECT_EQ(After(0), "open_1");
    EXPECT_EQ(After(0.6f), "open_2");
    animator->SetTrigger(open);
    EXPECT_EQ(After(0), "open_1") << "again from the start";
    EXPECT_EQ(After(1.1f), "idle");
    // The trigger was used up when it started the clip; otherwise Open would begin again here.
    EXPECT_EQ(After(1), "idle");
}

TEST_F(Animation, PlayedClipsStayUntilAParameterChanges) {
    // Starts halfway through, where the second of the two frames begins.
    animator->Play("Open", 0.5f);
    EXPECT_EQ(After(0), "open_2");
    // The parameter is still 0, which would suit Idle, but a clip that was played by hand isn't
    // replaced while no parameter changes.
    animator->Play("Run");
    EXPECT_EQ(After(0), "run_1");
    animator->SetInteger(param, 1);
    animator->Owner()->SetActive(false);
    EXPECT_EQ(animator->GetInteger(param), 0) << "switched off, it forgets";
    animator->SetController(nullptr);
    EXPECT_EQ(After(1), "run_1") << "it shows nothing new";
}

TEST_F(Animation, CutscenesPlayClips) {
    // The clip stands under "view", so the stage must be open before the director is made.
    OpenStage();
    auto* director = Make(R"({"parts": [["PlayableDirector", {
        "references": {"hero": {"o": "/hero"}},
        "tracks": [[{"start": 1000, "length": 500, "view": ["AnimationClip", {"target": "hero", "clip": "Run"}]}]]}]]})")
                         ->GetComponent<PlayableDirector>();
    director->Play();
    // Evaluate moves the director on by the given time. The clip starts at 1000 thousandths of a
    // second, so the first half second doesn't reach it and the second one does.
    director->Evaluate(FP::Half);
    EXPECT_EQ(After(0), "idle");
    director->Evaluate(FP::Half);
    EXPECT_EQ(After(0), "run_1");
}

TEST_F(Animation, LayersPlayBesideEachOther) {
    auto json = Json::Parse(R"({
        "parameters": {"param": 0, "param2": 0, "hit": "trigger"},
        "clips": [{"name": "Idle", "when": {"param": 0}, "sprites": "Hero/idle"},
                  {"name": "Hit", "when": {"hit": 1}, "sprites": "Hero/hit"}],
        "layers": [{"on": "Arm", "clips": [
            {"name": "Rest", "when": {"param2": 0}, "sprites": "Hero/rest"},
            {"name": "Skill0Layer2", "when": {"param2": 4}, "sprites": "Hero/swing_*", "frames": 2},
            {"name": "HitLayer2", "when": {"hit": 1}, "sprites": "Hero/arm_hit"}]}]})",
                            "Hero.controller");
    // The layer names this child in "on" and shows its first sprite as soon as the controller is
    // set, so the child has to exist by then.
    auto* arm = World::Create("Arm", animator->Owner())->AddComponent<SpriteRenderer>();
    animator->SetController(std::make_shared<AnimatorController>(json));
    EXPECT_EQ(animator->LayerCount(), 2);
    EXPECT_EQ(arm->sprite->name, "rest");
    animator->SetInteger(Animator::StringToId("param2"), 4);
    EXPECT_EQ(After(0.6f), "idle");
    EXPECT_EQ(arm->sprite->name, "swing_2");
    // Layer 0 is the controller's own list of clips, so the arm's is 1.
    EXPECT_EQ(animator->Current(1), animator->Controller()->FindClip("Skill0Layer2"));
    // Clips in both layers wait for this trigger, so it may be used up only after each layer has
    // looked at it.
    animator->SetTrigger(Animator::StringToId("hit"));
    EXPECT_EQ(After(0), "hit") << "one trigger starts both layers";
    EXPECT_EQ(arm->sprite->name, "arm_hit");
}

TEST(AnimatorController, MistakesNameTheirLine) {
    auto error = [](const std::string& clip) -> std::string {
        try {
            AnimatorController(Json::Parse("{\"clips\": [\n" + clip + "]}", "Hero.controller"));
        } catch (const std::exception& error) {
            return error.what();
        }
        return "";
    };
    EXPECT_EQ(error(R"({"name": "Run", "when": {"param": 1}})"),
              "Hero.controller:2: there is no parameter param");
    EXPECT_EQ(error(R"({"name": "Run", "next": "Stand"})"), "Hero.controller:1: there is no clip Stand");
}

}  // namespace
}  // namespace vobrk
