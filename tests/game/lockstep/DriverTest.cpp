#include "game/lockstep/LockvaneInput.h"
#include "tests/game/lockstep/LocalLockstep.h"

using namespace vobrk;

namespace {

std::vector<std::string> called;

std::vector<std::string> TakeHooks() { return std::exchange(called, {}); }

class Noter : public LockvaneBehaviour {
public:
    void OnSyncedStart() override { Note("start"); }
    void OnPreSyncedUpdate() override { Note("pre"); }
    void OnSyncedUpdate() override { Note("update"); }
    void OnSyncedLateUpdate() override { Note("late"); }

private:
    void Note(const std::string& hook) { called.push_back(Owner()->name + " " + hook); }
};

class Walker : public LockvaneBehaviour {
public:
    int32_t input = 0;  // what the device says now
    std::vector<int32_t> seen;

    void OnSyncedInput() override { LockvaneInput::SetInt(1, input); }
    void OnSyncedUpdate() override { seen.push_back(LockvaneInput::GetInt(1)); }
};

class Thrower : public LockvaneBehaviour {
    void OnSyncedUpdate() override { throw std::runtime_error("a component's own trouble"); }
};

using DriverTest = LocalLockstep;
using Calls = std::vector<std::string>;

}  // namespace

TEST_F(DriverTest, FifteenTicksRunAtOnceAndThenTheClockCounts) {
    StartScene();
    World::Frame(FrameTime);
    EXPECT_EQ(LockvaneManager::Ticks(), 15);
    EXPECT_EQ(MyLockvaneManager::TrueTicks(), 0);
    Play(1);
    int before = LockvaneManager::Ticks();
    for (int i = 0; i < 100; i++) World::Frame(FrameTime);
    EXPECT_EQ(LockvaneManager::Ticks() - before, 50);
    EXPECT_EQ(LockvaneManager::Time(), LockvaneManager::DeltaTime() * FP(LockvaneManager::Ticks()));

    World::Frame(60, 0);  // the device was asleep: these ticks don't count as missed
    World::Frame(0.7);    // the ticks of a long frame are made up for
    World::Frame(0);
    EXPECT_NEAR(LockvaneManager::Ticks() - before, 85, 1);
}

TEST_F(DriverTest, SlowDevicesPlayAllDueTicksWithEachPicture) {
    StartScene();
    Play(20);
    for (int i = 0; i < 100; i++) {
        const int before = LockvaneManager::Ticks();
        World::Frame(2.5 * FrameTime);
        EXPECT_NEAR(LockvaneManager::Ticks() - before, 1.25, 0.75);
    }
}

TEST_F(DriverTest, ComponentsAreCalledInTheOrderOfTheirNames) {
    for (const char* name : {"b", "a", "c"}) World::Create(name)->AddComponent<Noter>();
    StartScene();
    World::Frame(FrameTime);
    Calls all = TakeHooks();
    Calls first(all.begin(), all.begin() + 12);
    EXPECT_EQ(first, (Calls{"a start", "b start", "c start", "a pre", "b pre", "c pre", "a update",
                            "b update", "c update", "a late", "b late", "c late"}));
}

TEST_F(DriverTest, PlayersComponentsWriteAndReadTheirInput) {
    Walker* walker = nullptr;
    LockvaneManager::hooks->getInstantiatePlayerObject = [&](LvPlayer&) {
        SceneObject* object = World::Create("Hunter");
        walker = object->AddComponent<Walker>();
        return object;
    };
    StartScene();
    Play(20);
    EXPECT_EQ(walker->Owner()->name, "Player_1");
    EXPECT_TRUE(walker->isLocalPlayer());
    EXPECT_EQ(walker->seen.front(), INT32_MAX);  // there was no input yet
    walker->input = 7;
    Play(3);
    EXPECT_EQ(walker->seen.back(), 7);
    walker->input = 0;
    Play(3);
    EXPECT_EQ(walker->seen.back(), 0);
}

TEST_F(DriverTest, ATickGoesOnWhenAComponentFails) {
    World::Create("a")->AddComponent<Thrower>();
    World::Create("b")->AddComponent<Noter>();
    StartScene();
    Play(16);
    EXPECT_EQ(TakeHooks().size(), 1u + 3 * LockvaneManager::Ticks());
}

TEST_F(DriverTest, AChoiceHoldsPlayButNotTheTicks) {
    struct Choice : ILockvaneUISelect {
        int steps = 0;
        void LockvaneAwake() override {}
        void OnStepUpdate(const std::vector<const InputData*>& inputs) override {
            EXPECT_EQ(inputs.size(), 1u);
            if (++steps == 10) MyLockvaneManager::SetLockvaneUISelect(nullptr);
        }
        void OnSyncedInput() override {}
    } choice;
    StartScene();
    Play(20);
    int ticks = LockvaneManager::Ticks(), all = MyLockvaneManager::TrueTicks();
    MyLockvaneManager::SetLockvaneUISelect(&choice);
    EXPECT_TRUE(MyLockvaneManager::IsPauseGame());
    Play(1);
    EXPECT_EQ(choice.steps, 10);
    EXPECT_EQ(LockvaneManager::Ticks(), ticks + 1);
    EXPECT_EQ(MyLockvaneManager::TrueTicks(),
              all + 10);  // the tenth step is played, since nothing stops it any more
}
