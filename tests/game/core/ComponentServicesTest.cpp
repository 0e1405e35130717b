/*
 * Checks services that live in the world as components: scene and lasting singletons, listeners
 * tied to a component, pause and quit signals, numbered child lookup, and timers. The fixture puts
 * a folder with a bare Lobby scene into the default asset package, so a test can change scene, and
 * afterwards quits the world and clears the package. Timer tests build on that fixture and move
 * time with World::Frame. Their callbacks append letters to a string, so one comparison shows
 * which timers fired and in what order.
 */
#include <gtest/gtest.h>

#include "engine/assets/AssetPackage.h"
#include "game/core/ComponentUtils.h"
#include "game/core/EventBehaviour.h"
#include "game/core/EventDispatcher.h"
#include "game/core/OrvelTimerManager.h"
#include "game/core/SystemStateManager.h"
#include "tests/TestFolder.h"

using namespace vobrk;

namespace {

struct Counter : Component, ISingleton {
    int inits = 0;
    // The count tells a new instance from an old one: a freshly made Counter reads 1.
    void Init() override { inits++; }
};

struct Hearer : EventBehaviour {
    int heard = 0;
    void Hear() { heard++; }
};

class ComponentServicesTest : public testing::Test {
protected:
    void SetUp() override {
        folder.Write("Lobby.scene", "{}");
        AssetPackage::Default().AddFolder(folder.path);
    }
    void TearDown() override {
        World::Quit();
        AssetPackage::Default().Clear();
    }
    TestFolder folder;
};

TEST_F(ComponentServicesTest, SingletonsOfTheSceneEndWithIt) {
    auto* ofScene = SingletonManager::GetInstance<Counter>(false);
    EXPECT_NE(World::Find("DontDestroySingletonManager"), nullptr);
    auto* kept = SingletonManager::GetInstance<Counter>(true);
    EXPECT_NE(kept, ofScene);
    EXPECT_EQ(SingletonManager::GetInstance<Counter>(false), ofScene);
    // Marks both instances, so that after the scene change a surviving one would read 7 and a new
    // one 1.
    ofScene->inits = kept->inits = 7;

    SceneLoader::Load("Lobby");
    World::Frame(0.1);
    EXPECT_EQ(SingletonManager::GetInstance<Counter>(false)->inits, 1);
    EXPECT_EQ(SingletonManager::GetInstance<Counter>(true), kept);
}

TEST_F(ComponentServicesTest, AnEventBehaviourOwnsItsListeners) {
    auto* hearer = World::Create("hearer")->AddComponent<Hearer>();
    auto raise = [&] {
        EventDispatcher::Instance().Dispatcher("event");
        return hearer->heard;
    };
    hearer->AddListener("event", On(hearer, &Hearer::Hear));
    // A component refuses a second equal listener, whereas the bare dispatcher accepts duplicates.
    EXPECT_THROW(hearer->AddListener("event", On(hearer, &Hearer::Hear)), std::logic_error);
    EXPECT_EQ(raise(), 1);
    // ResetObj drops the listeners, so heard stays at 1. The same listener can then be added again
    // without the duplicate error.
    hearer->ResetObj();
    EXPECT_EQ(raise(), 1);
    hearer->AddListener("event", On(hearer, &Hearer::Hear));
    EXPECT_EQ(raise(), 2);
    World::DestroyNow(hearer->Owner());
    EXPECT_EQ(raise(), 2);
}

TEST_F(ComponentServicesTest, PauseAndQuitArePassedOn) {
    auto* state = SystemStateManager::Instance();
    std::string heard;
    state->onApplicationPause.Add(
        Listener<bool>([&](bool paused) { heard += paused ? "pause " : "go on "; }));
    // canCreateOnDestroy must already be false when the quit listeners run; otherwise "?" would
    // end up in the text.
    state->onApplicationQuit.Add(Listener<>([&] { heard += state->canCreateOnDestroy() ? "?" : "quit"; }));
    World::Pause(true);
    EXPECT_TRUE(state->isApplicaitonPause);
    World::Pause(false);
    EXPECT_TRUE(state->canCreateOnDestroy());
    World::Quit();
    EXPECT_EQ(heard, "pause go on quit");
}

TEST_F(ComponentServicesTest, FindsNumberedChildrenUpToTheFirstGap) {
    SceneObject* parent = World::Create("list");
    // Item3 is left out on purpose: the search counts up from 1 and stops at the first missing
    // number, so Item4 is not found.
    for (const char* name : {"Item1", "Item2", "Item4"}) World::Create(name, parent);
    parent->Find("Item2")->AddComponent<Counter>();
    // A limit of -1 means no limit and yields Item1 and Item2; a limit of 1 stops after Item1.
    EXPECT_EQ(Utils::FindComponentArray<SceneObject>(parent, "Item", -1).size(), 2u);
    EXPECT_EQ(Utils::FindComponentArray<SceneObject>(parent, "Item", 1).size(), 1u);
    auto counters = Utils::FindComponentArray<Counter>(parent, "Item", -1);
    // A child without the component keeps its place as null, so index i still belongs to the child
    // numbered i + 1.
    EXPECT_EQ(counters, (std::vector<Counter*>{nullptr, parent->Find("Item2")->GetComponent<Counter>()}));
    EXPECT_EQ(PluginUtils::DebugTransformName(parent->Find("Item1")), "list/Item1");
}

class TimerTest : public ComponentServicesTest {
protected:
    OrvelTimerManager* Timers() { return OrvelTimerManager::Instance(); }
    // The callback holds a pointer to the fixture, so it must not run after the test has ended.
    std::function<void()> Note(char mark) {
        return [this, mark] { fired += mark; };
    }
    // Clears the letters first, so the result holds just the calls of this one frame.
    std::string AfterFrame(double seconds) {
        fired.clear();
        World::Frame(seconds);
        return fired;
    }
    std::string fired;
};

TEST_F(TimerTest, FireInOrderOfMakingAsOftenAsAsked) {
    // The numbers are first delay, number of calls and interval. This timer is due at 1, 1.5 and 2
    // seconds; the frames reach 0.25, 0.75 and then 2.75, when all three calls are overdue.
    Timers()->SetTimer(Note('a'), 1, 3, 0.5);
    Timers()->SetTimer(Note('b'), 0, 1, 0);
    // Even a timer without delay waits for the next frame and is not called from within SetTimer.
    EXPECT_EQ(fired, "");
    EXPECT_EQ(AfterFrame(0.25), "b");
    EXPECT_EQ(AfterFrame(0.5), "");
    EXPECT_EQ(AfterFrame(2), "a");  // late: one call a frame until it has caught up
    EXPECT_EQ(AfterFrame(0), "a");
    EXPECT_EQ(AfterFrame(0), "a");
    EXPECT_EQ(AfterFrame(5), "");
}

// In the first frame the throwing timer stops nobody, x is removed before its turn, n is created
// but has to wait a frame, and z fires. Hence "z" and then "n".
TEST_F(TimerTest, CallbacksMayChangeTimersAndFail) {
    int endless = Timers()->SetTimer([] { throw std::runtime_error("expected by this test"); }, 0, 0, 0);
    int removed = 0;
    Timers()->SetTimer([&] { Timers()->RemoveTimer(removed); }, 0, 1, 0);
    // The callback above captured this variable by reference, so it sees the id although it is
    // assigned only now.
    removed = Timers()->SetTimer(Note('x'), 0, 1, 0);
    Timers()->SetTimer([&] { Timers()->SetTimer(Note('n'), 0, 1, 0); }, 0, 1, 0);
    Timers()->SetTimer(Note('z'), 0, 1, 0);
    EXPECT_EQ(AfterFrame(0.1), "z");
    EXPECT_EQ(AfterFrame(0.1), "n");
    // Removing an id twice, or one that no timer has, must do nothing.
    for (int id : {endless, endless, -1, 0}) Timers()->RemoveTimer(id);
    EXPECT_EQ(AfterFrame(0.1), "");
}

TEST_F(TimerTest, StandStillWhileTheSceneChangesAndEndWithIt) {
    int old = Timers()->SetTimer(Note('a'), 0, 0, 0);
    SceneLoader::Load("Lobby");
    EXPECT_EQ(AfterFrame(1), "");
    int next = Timers()->SetTimer(Note('b'), 0, 0, 0);
    // Ids keep growing across scenes. A stale id therefore cannot hit a newer timer, and removing
    // the old one leaves b running.
    EXPECT_GT(next, old);
    Timers()->RemoveTimer(old);
    EXPECT_EQ(AfterFrame(1), "b");
}

TEST_F(TimerTest, RecordsIdsUntilTheirFirstCall) {
    auto ids = std::make_shared<std::vector<int32_t>>();
    int late = 0;
    // The second Recording throws while the first is active. Unwinding then destroys the first,
    // which ends the recording, so timer c below is not written down and two ids remain.
    EXPECT_ANY_THROW({
        OrvelTimerManager::Recording recording(*Timers(), ids);
        Timers()->SetTimer(Note('a'), 0, 2, 1);
        late = Timers()->SetTimer(Note('b'), 5, 1, 0);
        OrvelTimerManager::Recording second(*Timers(), ids);  // only one at a time
    });
    Timers()->SetTimer(Note('c'), 5, 1, 0);
    EXPECT_EQ(ids->size(), 2u);
    // Timer a has no delay and is called in this frame, which takes its id off the list although
    // it has a second call to come. The other waits 5 seconds and stays.
    World::Frame(0.1);
    EXPECT_EQ(*ids, std::vector{late});
}

}  // namespace
