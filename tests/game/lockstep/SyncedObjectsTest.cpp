#include "engine/base/AsyncUpdate.h"
#include "engine/base/LvRandom.h"
#include "engine/world/Template.h"
#include "game/lockstep/FastPhysicsTrigger.h"
#include "game/lockstep/ILockvaneCollideProcess.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/lockstep/SyncTimer.h"
#include "tests/game/lockstep/LocalLockstep.h"

using namespace vobrk;

namespace {

using Calls = std::vector<std::string>;
Calls calls;
Calls TakeCalls() { return std::exchange(calls, {}); }

class Diary : public LockvaneBehaviour, public IFastPhysicsTriggerProcess {
public:
    void OnSyncedStart() override { calls.push_back("start " + Owner()->name); }
    void OnFastPhysicsItemEnter(FastPhysicsItem& item, int32_t) override { Note("enter ", item); }
    void OnFastPhysicsItemStay(FastPhysicsItem& item, int32_t) override { Note("stay ", item); }
    void OnFastPhysicsItemExit(FastPhysicsItem& item, int32_t) override { Note("exit ", item); }

private:
    static void Note(const std::string& what, FastPhysicsItem& item) {
        calls.push_back(what + item.Owner()->name);
    }
};
const Kinds<Component>::Of<Diary> diary;

class Worker : public LockvaneBehaviour {
    void OnSyncedUpdate() override {
        calls.push_back("update " + Owner()->name);
        if (Owner()->name == "Worker_0") EndHook();
    }
    void OnSyncedLateUpdate() override {
        calls.push_back("late " + Owner()->name);
        if (Owner()->name == "Worker_1") RestHook();
    }
};
const Kinds<Component>::Of<Worker> worker;

class Toucher : public Component, public ILockvaneCollideProcess {
    void OnSyncedCollisionEnter(const LvCollision2D&) override { calls.push_back("touch"); }
};
const Kinds<Component>::Of<Toucher> toucher;

std::shared_ptr<Template> Make(const std::string& name, const std::string& text) {
    return std::make_shared<Template>(name, text);
}

class SyncedObjectsTest : public LocalLockstep {
protected:
    const std::shared_ptr<Template> thing =
        Make("Thing", R"({"parts": ["Diary"], "kids": [{"n": "Part", "parts": ["Diary"]}]})");
    const std::shared_ptr<Template> target =
        Make("Target", R"({"parts": ["LvTransform2D", "FastPhysicsItem"]})");
    const std::shared_ptr<Template> sensor =
        Make("Sensor", R"({"parts": ["LvTransform2D", "Diary", ["FastPhysicsTrigger", {"layerMask": 1}]]})");

    SyncedObjectsTest() {
        TakeCalls();
        MyLockvaneManager::play->onGameStarted.Add(
            Listener<>([] { FastPhysicsManager::SetDynamicTreeDic(std::array{-1}); }));
        StartScene();
        Play(16);
    }

    // Only the simulation's own steps may make and change objects.
    template <class Work>
    void InTick(Work work) {
        MyLockvaneManager::EnterTick(work);
        Play(1);
    }
    SceneObject* Create(const std::shared_ptr<Template>& source, LvVector2 position = {}) {
        SceneObject* made = nullptr;
        InTick([&] { made = LockvaneManager::SyncedInstantiate2D(source, position, 0); });
        return made;
    }
};

}  // namespace

TEST_F(SyncedObjectsTest, AreCountedInTheirNamesAndStartAtTheEndOfTheTick) {
    InTick([&] {
        EXPECT_EQ(LockvaneManager::SyncedInstantiate2D(thing, {}, 0)->name, "Thing_0");
        SceneObject* late =
            LockvaneManager::SyncedInstantiate2D(thing, {}, 0, LockvaneManager::DeltaTime() * 2);
        EXPECT_EQ(late->name, "Thing_1");
        EXPECT_FALSE(late->IsActive());
        EXPECT_EQ(LockvaneManager::SyncedInstantiate2D(thing, {}, 0)->name, "Thing_2");
        EXPECT_EQ(TakeCalls(), Calls());
    });
    EXPECT_EQ(TakeCalls(), (Calls{"start Thing_0", "start Part", "start Thing_2", "start Part"}));
    Play(1);
    EXPECT_EQ(TakeCalls(), Calls());
    Play(1);
    EXPECT_EQ(TakeCalls(), (Calls{"start Thing_1", "start Part"}));
}

TEST_F(SyncedObjectsTest, TheSimulationCannotBeChangedOutsideOfATick) {
    auto draw = [] { LvRandom::CallNext(); };
    auto setTimer = [] { LockvaneManager::Timer().SetTimer([](int32_t) {}, 0); };
    auto make = [&] { LockvaneManager::SyncedInstantiate2D(thing, {}, 0); };
    EXPECT_THROW(draw(), std::logic_error);
    EXPECT_THROW(setTimer(), std::logic_error);
    EXPECT_THROW(make(), std::logic_error);
    InTick([&] {
        EXPECT_NO_THROW(draw());
        EXPECT_NO_THROW(setTimer());
        EXPECT_NO_THROW(make());
    });
    EXPECT_THROW(draw(), std::logic_error);
    World::Quit();  // the simulation has ended
    LvRandom::Init(1);
    EXPECT_NO_THROW(draw());
}

TEST_F(SyncedObjectsTest, OthersMissNoCallWhenOneLeaves) {
    const auto source = Make("Worker", R"({"parts": ["Worker"]})");
    SceneObject *first = nullptr, *resting = nullptr;
    InTick([&] {
        first = LockvaneManager::SyncedInstantiate2D(source, {}, 0);
        resting = LockvaneManager::SyncedInstantiate2D(source, {}, 0);
    });
    Play(1);
    EXPECT_EQ(TakeCalls(), (Calls{"update Worker_0", "update Worker_1", "late Worker_0", "late Worker_1"}));
    Play(1);
    EXPECT_EQ(TakeCalls(), (Calls{"update Worker_1", "late Worker_0"}));
    InTick([&] { LockvaneManager::SyncedDestroy(first); });
    SceneObject* second = Create(thing);
    InTick([&] { LockvaneManager::SyncedDestroy(second); });  // now the first one is removed from the list
    Play(1);
    TakeCalls();
    Play(1);
    EXPECT_EQ(TakeCalls(), Calls{"update Worker_1"});
    resting->GetComponent<Worker>()->WakeHooks();
    Play(2);
    EXPECT_EQ(TakeCalls(), (Calls{"update Worker_1", "late Worker_1", "update Worker_1"}));
}

TEST_F(SyncedObjectsTest, RestAndReturnAloneOrWithAllBelow) {
    SceneObject* object = Create(thing);
    Diary* part = object->Child(0)->GetComponent<Diary>();
    TakeCalls();
    LockvaneManager::SyncedDisableBehaviour(object, true);
    EXPECT_FALSE(LockvaneManager::IsInLockvane(object));
    EXPECT_TRUE(object->GetComponent<Diary>()->disabled);
    EXPECT_FALSE(part->disabled);
    LockvaneManager::SyncedDisableBehaviour(object, false);
    EXPECT_TRUE(part->disabled);
    LockvaneManager::SyncedRestartBehaviour(object, true);
    EXPECT_EQ(TakeCalls(), Calls{"start Thing_0"});
    EXPECT_TRUE(part->disabled);
    EXPECT_TRUE(LockvaneManager::IsInLockvane(object));

    InTick([&] {
        object = LockvaneManager::SyncedInstantiate2D(thing, {}, 0);
        LockvaneManager::SyncedDisableBehaviour(object, false);
    });
    EXPECT_EQ(TakeCalls(), Calls());
    LockvaneManager::SyncedRestartBehaviour(object, false);
    EXPECT_EQ(TakeCalls(), (Calls{"start Thing_1", "start Part"}));
}

TEST_F(SyncedObjectsTest, HaveTheirOldTurnWhenTheyReturn) {
    const auto source = Make("Worker", R"({"parts": ["Worker"]})");
    SceneObject* objects[3];
    for (auto& object : objects) object = Create(source);
    Play(1);
    TakeCalls();
    LockvaneManager::SyncedDisableBehaviour(objects[1], true);
    Play(1);
    EXPECT_EQ(TakeCalls(), (Calls{"update Worker_2", "late Worker_0", "late Worker_2"}));
    LockvaneManager::SyncedRestartBehaviour(objects[1], true);
    LockvaneManager::SyncedDisableBehaviour(objects[0], true);
    LockvaneManager::SyncedRestartBehaviour(objects[0], true);
    Play(1);
    EXPECT_EQ(TakeCalls(), (Calls{"update Worker_1", "update Worker_2", "late Worker_0", "late Worker_1",
                                  "late Worker_2"}));
}

TEST_F(SyncedObjectsTest, AreOutOfPlayAsSoonAsTheyAreDestroyed) {
    Ref<SceneObject> object = Create(thing);
    InTick([&] {
        LockvaneManager::SyncedDestroy(object.Get());
        EXPECT_TRUE(object);
        EXPECT_FALSE(object->IsActive());
    });
    Play(1);
    EXPECT_FALSE(object);
}

TEST_F(SyncedObjectsTest, TriggersReportWhatComesStaysAndLeaves) {
    SceneObject* near = Create(target, LvVector2(1, 0));
    SceneObject* trigger = Create(sensor);
    auto* place = trigger->GetComponent<LvTransform2D>();
    TakeCalls();
    Play(2);  // the question is asked in one tick and answered before the next
    EXPECT_EQ(TakeCalls(), (Calls{"enter Target_0", "stay Target_0"}));
    Play(1);
    EXPECT_EQ(TakeCalls(), Calls{"stay Target_0"});

    place->SetPosition(LvVector2(0, 5));
    Play(2);  // first it casts the way there, which begins at its old place
    EXPECT_EQ(TakeCalls(), (Calls{"stay Target_0", "stay Target_0"}));
    Play(1);
    EXPECT_EQ(TakeCalls(), Calls{"exit Target_0"});

    place->SetPosition(LvVector2(0, -5));  // passes through without standing there
    Play(2);
    EXPECT_EQ(TakeCalls(), (Calls{"enter Target_0", "stay Target_0"}));
    near->GetComponent<FastPhysicsItem>()->SetIsDisable(true);
    Play(2);
    EXPECT_EQ(TakeCalls(), Calls{"exit Target_0"});
}

TEST_F(SyncedObjectsTest, ATriggerFromThePoolGetsNoOldAnswers) {
    Create(target);
    SceneObject* object = Create(sensor);
    auto* trigger = object->GetComponent<FastPhysicsTrigger>();
    Play(3);
    InTick([&] {
        TakeCalls();
        trigger->ResetObj();
        EXPECT_EQ(TakeCalls(), Calls{"exit Target_0"});
        trigger->GetComponent<LvTransform2D>()->SetPosition(LvVector2(9, 9));
        trigger->PoolStart();
        LockvaneManager::SyncedRestartBehaviour(object, true);
        TakeCalls();
    });
    Play(3);
    EXPECT_EQ(TakeCalls(), Calls());
}

TEST_F(SyncedObjectsTest, BodiesReportContactsEvenIfQuestionsAreAnsweredAtOnce) {
    AnswerAtOnce atOnce;
    auto ball =
        Make("Ball", R"({"parts": ["LvTransform2D", "LvRigidBody2D", "LvCircleCollider2D", "Toucher"]})");
    Create(ball);
    Create(ball);
    Play(2);
    EXPECT_EQ(TakeCalls(), (Calls{"touch", "touch"}));
}

TEST_F(SyncedObjectsTest, ComponentsThatAreSwitchedOffStillTakePart) {
    SceneObject* box = Create(Make("Box", R"({"parts": ["LvTransform2D"], "kids": [
        {"n": "Lid", "off": true, "parts": ["LvTransform2D", "FastPhysicsItem"]}]})"));
    EXPECT_NE(box->Child(0)->GetComponent<FastPhysicsItem>()->index(), -1);
}
