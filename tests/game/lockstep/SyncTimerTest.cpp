#include <gtest/gtest.h>

#include "game/lockstep/SyncTimer.h"

using namespace vobrk;

namespace {

using Indexes = std::vector<int32_t>;

class SyncTimerTest : public testing::Test {
protected:
    SimulationTime now{FP(), 0, FP::FromFloat(0.05f)};
    SyncTimer timer{now};
    Indexes fired;

    int32_t Set(FP delay, int32_t count = 1) {
        return timer.SetTimer([this](int32_t index) { fired.push_back(index); }, delay, count, FP());
    }
    // Components run between BeginTick and EndTick, and set most timers there.
    void BeginTick() {
        now.time += now.deltaTime;
        now.ticks++;
    }
    Indexes EndTick() {
        timer.Update();
        return std::exchange(fired, {});
    }
    Indexes Tick() {
        BeginTick();
        return EndTick();
    }
    int TicksUntil(FP delay) {
        Set(delay);
        int ticks = 1;
        while (Tick().empty()) ticks++;
        return ticks;
    }
};

}  // namespace

TEST_F(SyncTimerTest, FiresInTheTickThatReachesTheTime) {
    EXPECT_EQ(TicksUntil(FP(1)), 20);  // a whole second must not come a tick late
    EXPECT_EQ(TicksUntil(FP(3)), 60);
    EXPECT_EQ(TicksUntil(FP::EN1), 2);
    EXPECT_EQ(TicksUntil(FP::FromFloat(0.06f)), 2);
    EXPECT_EQ(TicksUntil(FP()), 1);
}

// Cancelled timers stay in the list until their time comes. They must not change the order of the others.
TEST_F(SyncTimerTest, SameTickMeansOrderOfSetting) {
    auto ticks = [](int i) { return 1 + i * 7 % 5; };
    auto isCancelled = [](int i) { return i * 11 % 3 == 0; };
    Indexes all;
    for (int i = 0; i < 200; i++) all.push_back(Set(now.deltaTime * FP(ticks(i)) - FP::EN3 * FP(i % 9)));
    for (int i = 0; i < 200; i++) {
        if (isCancelled(i)) timer.RemoveTimer(all[i]);
    }
    for (int32_t unknown : {0, -4, 9999}) timer.RemoveTimer(unknown);
    for (int tick = 1; tick <= 5; tick++) {
        Indexes expected;
        for (int i = 0; i < 200; i++) {
            if (ticks(i) == tick && !isCancelled(i)) expected.push_back(all[i]);
        }
        ASSERT_EQ(Tick(), expected) << tick;
    }

    const int32_t inTwo = Set(now.deltaTime * 2);
    Tick();
    const int32_t atOnce = Set(FP());  // as an answer does, before the next tick begins
    EXPECT_EQ(Tick(), (Indexes{inTwo, atOnce}));
}

TEST_F(SyncTimerTest, CatchesUpWhereItIsLate) {
    const int32_t late = Set(FP(), 3), other = Set(FP());  // before the first tick
    EXPECT_EQ(Tick(), (Indexes{late, late, other}));
    EXPECT_EQ(Tick(), Indexes{late});
}

TEST_F(SyncTimerTest, RepeatsOnceATickUntilDoneOrCancelled) {
    BeginTick();
    int32_t three = Set(FP(), 3);
    EXPECT_EQ(EndTick(), Indexes{three});
    EXPECT_EQ(Tick(), Indexes{three});
    EXPECT_EQ(Tick(), Indexes{three});
    EXPECT_EQ(Tick(), Indexes{});

    auto cancelsItself = [this](int32_t index) {
        fired.push_back(index);
        timer.RemoveTimer(index);
    };
    timer.SetTimer(cancelsItself, FP(), 5, FP());
    EXPECT_EQ(Tick().size(), 1u);
    EXPECT_EQ(Tick().size(), 0u);
}

TEST_F(SyncTimerTest, CallbacksMaySetCancelAndThrow) {
    int32_t victim = 0;
    timer.SetTimer([&](int32_t) { timer.RemoveTimer(victim); }, FP());
    timer.SetTimer([](int32_t) { throw std::runtime_error("a callback's own trouble"); }, FP());
    victim = Set(FP());
    int32_t last = Set(FP());
    timer.SetTimer([this](int32_t) { Set(FP()); }, FP());  // due at once, in the same update
    EXPECT_EQ(Tick(), (Indexes{last, last + 2}));
}

TEST_F(SyncTimerTest, RecordsTheTimersSetMeanwhile) {
    auto outer = std::make_shared<Indexes>(), inner = std::make_shared<Indexes>();
    BeginTick();
    int32_t once, twice, nested, later;
    {
        SyncTimer::Recording recording(timer, outer);
        once = Set(FP()), twice = Set(FP(), 2);
        {
            SyncTimer::Recording within(timer, inner);
            nested = Set(FP(9));
        }
        later = Set(FP(9));
    }
    Set(FP(9));
    EXPECT_EQ(*outer, (Indexes{once, twice, later}));
    EXPECT_EQ(*inner, Indexes{nested});
    EndTick();
    EXPECT_EQ(*outer, (Indexes{twice, later}));  // a finished timer needs no cancelling
    Tick();
    EXPECT_EQ(*outer, Indexes{later});
}
