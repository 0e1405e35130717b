#include "engine/world/World.h"

#include <gtest/gtest.h>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Clock.h"
#include "engine/base/Kinds.h"
#include "engine/base/Routine.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/Template.h"

using namespace vobrk;

namespace {

std::string seen;  // what the hooks of Probe wrote

struct Marked {
    virtual ~Marked() = default;
};

class Probe : public Component, public Marked {
public:
    std::function<void(std::string_view hook)> then;

protected:
    void Awake() override { Note("wake"); }
    void OnEnable() override { Note("on"); }
    void Start() override { Note("start"); }
    void Update() override { Note("update"); }
    void LateUpdate() override { Note("late"); }
    void OnDisable() override { Note("off"); }
    void OnDestroy() override { Note("end"); }

private:
    void Note(std::string_view hook) {
        seen += Owner()->name + "." + std::string(hook) + " ";
        if (then) then(hook);
    }
};

struct Idle : Component {};

class WorldTest : public testing::Test {
protected:
    void SetUp() override { seen.clear(); }
    void TearDown() override { World::Quit(); }
    std::string Seen() { return std::exchange(seen, ""); }
};

TEST_F(WorldTest, CallsHooksInOrder) {
    SceneObject* a = World::Create("a");
    a->AddComponent<Probe>();
    EXPECT_EQ(Seen(), "a.wake a.on ");
    World::Frame(0.1);
    EXPECT_EQ(Seen(), "a.start a.update a.late ");

    SceneObject* off = World::Create("off");
    off->SetActive(false);
    World::Create("b", off)->AddComponent<Probe>();
    World::Frame(0.1);
    EXPECT_EQ(Seen(), "a.update a.late ");
    a->SetActive(false);
    off->SetActive(true);
    EXPECT_EQ(Seen(), "a.off b.wake b.on ");
    World::EndTick();
    EXPECT_EQ(Seen(), "b.start ");

    World::Destroy(off);
    World::Frame(0.1);
    EXPECT_EQ(Seen(), "b.update b.late b.off b.end ");
}

TEST_F(WorldTest, AFailingHookStopsNothingElse) {
    SceneObject* object = World::Create("a");
    auto* failing = object->AddComponent<Probe>();
    object->AddComponent<Probe>();
    failing->then = [](std::string_view) { throw std::runtime_error("expected by a test"); };
    World::Frame(0.1);
    EXPECT_EQ(Seen(), "a.wake a.on a.wake a.on a.start a.start a.update a.update a.late a.late ");
}

TEST_F(WorldTest, DestroyedObjectsAreGoneForEveryoneButTheirRunningCode) {
    SceneObject* object = World::Create("a");
    auto* probe = object->AddComponent<Probe>();
    Ref<Probe> ref = probe;
    Ref<SceneObject> objectRef = object;
    std::string kept = "still here";
    probe->then = [&, kept](std::string_view hook) {
        if (hook != "update") return;
        World::DestroyNow(objectRef.Get());
        EXPECT_FALSE(ref || objectRef);
        seen += kept;  // its own memory lasts until the frame ends
    };
    World::Frame(0.1);
    EXPECT_EQ(Seen(), "a.wake a.on a.start a.update a.off a.end still here");
    World::Frame(0.1);
    EXPECT_EQ(Seen(), "");
}

TEST_F(WorldTest, ADestructorMayDestroyWhatIsUpdated) {
    struct Leash : Component {
        Ref<SceneObject> held;
        ~Leash() override { World::DestroyNow(held.Get()); }
    };
    SceneObject* owner = World::Create("owner");
    Ref<SceneObject> pet = World::Create("pet");
    pet->AddComponent<Probe>();
    owner->AddComponent<Leash>()->held = pet;
    World::Destroy(owner);
    World::Frame(0.1);
    EXPECT_FALSE(pet);
    Seen();
    World::Frame(0.1);
    EXPECT_EQ(Seen(), "");
}

TEST_F(WorldTest, WhatComesFromAKeptObjectStaysKept) {
    SceneObject* kept = World::Create("kept");
    Ref<SceneObject> child = World::Create("child", kept);
    World::KeepAcrossScenes(kept);
    child->SetParent(nullptr);
    EXPECT_EQ(child->Parent(), nullptr);
    AssetPackage::Default().AddMade("Empty", [] { return std::make_shared<Template>("Empty", "{}", true); });
    SceneLoader::Load("Empty");
    World::Frame(0.1);
    EXPECT_TRUE(child);
    AssetPackage::Default().Clear();
}

TEST_F(WorldTest, APoolEndsTheLivesOfAWholeObject) {
    SceneObject* object = World::Create("a");
    LifeRef<SceneObject> child = World::Create("b", object);
    LifeRef<Component> part = child->AddComponent<Idle>();
    object->EndLives();
    EXPECT_FALSE(child || part);
}

TEST_F(WorldTest, FindsObjectsAndComponentsDepthFirst) {
    SceneObject* top = World::Create("top");
    SceneObject* a = World::Create("a", top);
    SceneObject* inner = World::Create("x", a);
    SceneObject* b = World::Create("b", top);
    Probe* onInner = inner->AddComponent<Probe>();
    Probe* onB = b->AddComponent<Probe>();
    Probe* onTop = top->AddComponent<Probe>();
    EXPECT_EQ(top->GetComponentsInChildren<Probe>(), (std::vector<Probe*>{onTop, onInner, onB}));
    a->SetActive(false);
    EXPECT_EQ(top->GetComponentsInChildren<Probe>(), (std::vector<Probe*>{onTop, onB}));
    EXPECT_EQ(top->GetComponentsInChildren<Probe>(true).size(), 3u);
    EXPECT_EQ(top->GetComponentsInChildren<Marked>()[1], static_cast<Marked*>(onB));
    EXPECT_EQ(top->GetComponent<Idle>(), nullptr);
    EXPECT_EQ(inner->GetComponentInParent<Probe>(), onInner);
    EXPECT_EQ(top->Find("a/x"), inner);
    EXPECT_EQ(World::Find("b"), b);
    EXPECT_EQ(World::Find("x"), nullptr);  // switched off
    b->SetSiblingIndex(0);
    EXPECT_EQ(top->Child(0), b);
    EXPECT_THROW(top->SetParent(inner), std::invalid_argument);
}

TEST_F(WorldTest, PlacesFollowTheParent) {
    SceneObject* parent = World::Create("parent");
    parent->localPosition = {10, 0};
    parent->localRotation = 90;
    parent->localScale = {2, 2};
    SceneObject* child = World::Create("child", parent);
    child->localPosition = {1, 0};
    EXPECT_NEAR(child->Position().x, 10, 1e-5);
    EXPECT_NEAR(child->Position().y, 2, 1e-5);
    child->SetParent(nullptr);
    EXPECT_NEAR(child->localPosition.y, 2, 1e-5);
    EXPECT_EQ(child->localScale, (Vector2{2, 2}));
    child->SetParent(parent, false);
    EXPECT_NEAR(child->Position().y, 20, 1e-4);
}

TEST_F(WorldTest, AStandstillPassesInRealTimeOnly) {
    Clock::Lead lead;
    World::SetTimeScale(0.5);
    World::Frame(60, 0.1);
    EXPECT_EQ(World::Time().unscaledTime, 60);
    EXPECT_EQ(World::Time().steadyTime, 0.1);
    EXPECT_EQ(World::Time().time, 0.05);
    EXPECT_EQ(Clock::Seconds(), 60);
}

TEST_F(WorldTest, RoutinesEndWithTheirObject) {
    int steps = 0;
    auto count = [&steps]() -> Routine {
        for (;;) {
            steps++;
            co_await NextFrame();
        }
    };
    SceneObject* object = World::Create("a");
    object->AddComponent<Idle>()->StartRoutine(count());
    for (int i = 0; i < 3; i++) World::Frame(0.1);
    EXPECT_EQ(steps, 4);
    object->SetActive(false);
    object->SetActive(true);
    World::Frame(0.1);
    EXPECT_EQ(steps, 4);
}

TEST_F(WorldTest, ARoutineStartedInAnUpdateWaitsForTheNextFrame) {
    int steps = 0;
    auto count = [&steps]() -> Routine {
        for (;;) {
            steps++;
            co_await NextFrame();
        }
    };
    auto* probe = World::Create("a")->AddComponent<Probe>();
    probe->then = [&](std::string_view hook) {
        if (hook == "start") probe->StartRoutine(count());
    };
    World::Frame(0.1);
    EXPECT_EQ(steps, 1);
    World::Frame(0.1);
    EXPECT_EQ(steps, 2);
}

}  // namespace
