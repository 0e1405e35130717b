/*
 * Checks work that is put off or spread out: jobs on workers, routines that wait across frames,
 * and actions posted to the main thread, along with the clock and UTF-8 helpers. The tests pass
 * time and frames in by hand or wait for the work, so the results do not depend on the speed of
 * the machine. A recurring rule is that a failing piece of work ends itself and not its
 * neighbours.
 */
#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/Jobs.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/Routine.h"
#include "engine/base/Utf8.h"

using namespace vobrk;

namespace {

// Runs each test with no workers and with four, and goes back to none so that the setting does not
// leak into later tests.
class JobsTest : public testing::TestWithParam<int> {
    void SetUp() override { Jobs::SetWorkers(GetParam()); }
    void TearDown() override { Jobs::SetWorkers(0); }
};
INSTANTIATE_TEST_SUITE_P(InlineAndThreaded, JobsTest, testing::Values(0, 4));

TEST_P(JobsTest, AnIndexThatThrowsEndsOnlyItselfAndLaterJobsWaitForEarlierOnes) {
    std::vector<int> values(1000), sums(1000);
    std::atomic<int> ready = 0;
    auto first = Jobs::Run([&] {
        for (int i = 0; i < 1000; i++) values[i] = i;
        ready = 1;
    });
    auto second = Jobs::ForEach(
        1000, 20,
        [&](int i) {
            if (i == 500) throw std::runtime_error("expected by a test");
            // If this ran before the first job was done, ready would be 0 and so would the sum.
            sums[i] = values[i] * ready;
        },
        first);
    // Waiting for the second job is enough, as it depends on the first. The failure at 500 does
    // not come out here.
    second.Wait();
    EXPECT_TRUE(first.IsDone() && second.IsDone());
    EXPECT_EQ(sums[499], 499);
    EXPECT_EQ(sums[500], 0);
    EXPECT_EQ(sums[501], 501);
}

TEST_P(JobsTest, AFailureOfAllOrNothingWorkComesOut) {
    std::atomic<int> done = 0;
    EXPECT_THROW(Jobs::ForEachOrThrow(5000,
                                      [&](int i) {
                                          if (i == 3) throw std::runtime_error("expected");
                                          done++;
                                      }),
                 std::runtime_error);
    // Index 3 never counts, so at most 4999 are done. How many others still run is left open.
    EXPECT_LT(done, 5000);
    Jobs::ForEachOrThrow(
        10, [&](int) { Jobs::ForEachOrThrow(10, [&](int) { done++; }); });  // nested: no deadlock
}

TEST(RoutineTest, WaitsForFramesTimesConditionsAndOtherRoutines) {
    std::string seen;
    bool open = false;
    // State comes in as parameters, which live as long as the coroutine does. Captures would live
    // in the lambda object, which may be gone when it resumes.
    auto inner = [](std::string& seen) -> Routine {
        seen += "c";
        co_await Seconds(1);
        seen += "d";
    };
    auto outer = [](std::string& seen, bool& open, auto inner) -> Routine {
        seen += "a";
        co_await NextFrame();
        seen += "b";
        co_await inner(seen);
        co_await [&] { return open; };
        seen += "e";
    };
    Routines routines;
    // Start runs the routine at once up to its first wait.
    routines.Start(outer(seen, open, inner), 0, 0);
    EXPECT_EQ(seen, "a");
    // The inner routine starts within the same step, at 0.1, so its second ends at 1.1: not yet at
    // 1.0, but by 1.2.
    routines.Step(0.1, 1);
    EXPECT_EQ(seen, "abc");
    routines.Step(1.0, 2);
    EXPECT_EQ(seen, "abc");
    routines.Step(1.2, 3);
    EXPECT_EQ(seen, "abcd");
    routines.Step(1.3, 4);
    EXPECT_EQ(seen, "abcd");
    open = true;
    routines.Step(1.4, 5);
    EXPECT_EQ(seen, "abcde");
    EXPECT_TRUE(routines.IsEmpty());
}

TEST(RoutineTest, MayStopItselfAndAFailureEndsOnlyIt) {
    Routines routines;
    int id = 0, steps = 0;
    auto stopsItself = [&]() -> Routine {
        for (;;) {
            co_await NextFrame();
            if (++steps == 2) routines.Stop(id);
        }
    };
    auto fails = []() -> Routine {
        co_await NextFrame();
        throw std::runtime_error("expected by a test");
    };
    // The id is set only after Start has returned. That is early enough, as the routine first
    // reads it in the second step.
    id = routines.Start(stopsItself(), 0, 0);
    routines.Start(fails(), 0, 0);
    // Four steps are made, so a routine that outlived its own Stop would count beyond 2.
    for (int i = 1; i < 5; i++) routines.Step(i, i);
    EXPECT_EQ(steps, 2);
    EXPECT_TRUE(routines.IsEmpty());
}

TEST(ClockTest, StandsStillUnderATestThatLeadsIt) {
    const int64_t today = Clock::UnixMilliseconds();
    {
        Clock::Lead lead(5000);
        // A plain running sum of doubles would miss 1 by a tiny error, yet exactly 1 is expected
        // below.
        for (int i = 0; i < 1000; i++) Clock::Advance(0.001);
        EXPECT_EQ(Clock::Seconds(), 1);
        EXPECT_EQ(Clock::Milliseconds(), 1000);
        EXPECT_EQ(Clock::UnixMilliseconds(), 6000);
    }
    // Once the lead has ended, Advance must have no effect. The minute allowed below is for real
    // time passing.
    Clock::Advance(1e9);
    EXPECT_NEAR(static_cast<double>(Clock::UnixMilliseconds() - today), 0, 60000);
}

TEST(MainThreadTest, RunsInOrderAndAThrowingActionEndsTheRound) {
    std::string seen;
    std::thread([&] {
        MainThread::Post([&] {
            seen += "a";
            MainThread::Post([&] { seen += "c"; });
        });
        MainThread::Post([] { throw std::runtime_error("expected by a test"); });
    }).join();
    // The first action posts a third behind the one that throws. The throw ends this round, and
    // the third stays queued for the next Drain.
    MainThread::Drain();
    EXPECT_EQ(seen, "a");
    MainThread::Drain();
    EXPECT_EQ(seen, "ac");
}

TEST(Utf8Test, CountsUtf16UnitsAndKnowsBrokenText) {
    // The emoji lies above U+FFFF and takes two units: 1 + 1 + 2 = 4.
    EXPECT_EQ(Utf16Length("a霜😀"), 4);
    EXPECT_EQ(Utf16Prefix("a霜😀b", 2), "a霜");
    EXPECT_EQ(Utf16Prefix("a霜😀b", 3), "a霜");  // no half of a pair
    EXPECT_EQ(Utf16Prefix("a霜😀b", 9), "a霜😀b");
    for (const char* good : {"", "abc", "霜😀", "\xF4\x8F\xBF\xBF"}) EXPECT_TRUE(IsUtf8(good)) << good;
    // In order: a lone continuation byte, an overlong zero, a cut-off character, a surrogate, a
    // value above U+10FFFF and a byte that UTF-8 never uses.
    for (const char* bad : {"\x80", "\xC0\x80", "\xE9\x9C", "\xED\xA0\x80", "\xF4\x90\x80\x80", "\xFF"})
        EXPECT_FALSE(IsUtf8(bad));
}

}  // namespace
