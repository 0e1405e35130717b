/*
 * Covers the helpers for calculation that the simulation builds on: weighted picks, random
 * streams, easing curves, unit conversions, main-thread calls and angles. Picks are tested with
 * scripted rolls where the exact choice matters, and with seeded streams where the number of draws
 * or the distribution matters. The number of draws is part of the expected behaviour, since an
 * extra draw would shift all later values of that stream.
 */
#include <gtest/gtest.h>

#include <deque>
#include <thread>

#include "engine/base/MainThread.h"
#include "game/core/Angles.h"
#include "game/core/Conversions.h"
#include "game/core/LvEaseFunctions.h"
#include "game/core/Probability.h"

using namespace vobrk;

namespace {

// Rolls as the test says; the bounds it was asked for are written down.
struct Dice {
    std::deque<int> rolls;
    std::vector<int> bounds;
    // Each call uses up one scripted roll, so a test must supply at least as many as the code
    // draws. The function points back to this object, which has to outlive it.
    Utils::RangeFunction Range() {
        return [this](int, int max) {
            bounds.push_back(max);
            int roll = rolls.front();
            rolls.pop_front();
            return roll;
        };
    }
};

}  // namespace

// A roll picks the first entry whose running sum exceeds it: with 300 and 700, 299 picks index 0
// and 300 picks index 1. With a total of -1 the bound is the sum without excluded entries, here 5
// + 5 = 10.
TEST(ProbabilityTest, PicksOneByWeight) {
    struct {
        std::vector<int> weights;
        int total, roll, picked, bound;
    } cases[] = {
        {{300, 700}, 1000, 299, 0, 1000},
        {{300, 700}, 1000, 300, 1, 1000},
        {{0, 10, 10}, 100, 19, 2, 100},
        {{0, 10, 10}, 100, 20, 0, 100},  // passes them all
        {{5, Utils::ExcludedProbability, 5}, -1, 5, 2, 10},
    };
    for (auto& one : cases) {
        Dice dice{{one.roll}, {}};
        EXPECT_EQ(Utils::CalculateProbability(one.weights, one.total, dice.Range()), one.picked);
        EXPECT_EQ(dice.bounds, std::vector{one.bound});
    }
}

TEST(ProbabilityTest, PicksSeveralAndDrawsInEveryRound) {
    std::vector<int> picked{9};
    // The bounds shrink as picked weights drop out: 6, then 3 without index 2, then 2 without
    // index 0. The fourth round has nothing left but still draws, with bound 0.
    Dice dice{{5, 0, 1, 7}, {}};
    Utils::CalculateProbability({1, 2, 3}, 4, picked, -1, dice.Range());
    EXPECT_EQ(picked, (std::vector{2, 0, 1}));
    EXPECT_EQ(dice.bounds, (std::vector{6, 3, 2, 0}));

    dice = {{50, 50, 0}, {}};
    Utils::CalculateProbability({51, 50, Utils::ExcludedProbability}, 0, picked, 100, dice.Range());
    // The roll of 50 lies below the weight 51 but not below 50, and the excluded entry is not
    // picked.
    EXPECT_EQ(picked, std::vector{0});

    LvRandom::Init(3);
    picked = {9};
    Utils::SurelyRandom(4, 6, {1, 2, 3}, picked, RandomSeedType::Skill);
    // The order depends on the stream, so it is sorted away. The leading 9 stays in place because
    // this function appends and does not clear the list.
    std::sort(picked.begin() + 1, picked.end());
    EXPECT_EQ(picked, (std::vector{9, 0, 1, 2}));
    LvRandom expected(3);
    // Four rounds must cost exactly four draws, although there are just three candidates to pick.
    for (int i = 0; i < 4; i++) expected.Next();
    EXPECT_EQ(LvRandom::Stream(RandomSeedType::Skill), expected);
}

TEST(ProbabilityTest, TheDreamPickChoosesACandidateAndThenRollsForIt) {
    LvRandom::Init(1);
    std::vector<int> counts(3);
    // Of 4000 tries about half fail the roll of 500 in 1000 and give index 0. The remaining 2000
    // are split evenly between the two candidates.
    for (int i = 0; i < 4000; i++) counts[Utils::DreamCalculateProbability({0, 500, 500}, 1000)]++;
    EXPECT_NEAR(counts[0], 2000, 150);
    EXPECT_NEAR(counts[1], 1000, 150);
    EXPECT_EQ(Utils::DreamCalculateProbability({0}, -1), 0);  // nothing to choose from
}

TEST(ProbabilityTest, ShufflesAndScattersWithinTheRadius) {
    std::vector<int> list{1, 2, 3};
    Dice dice{{2, 1, 2}, {}};
    Utils::RandomIndex(list, dice.Range());
    // The first roll swaps places 0 and 2; the other two swap a place with itself.
    EXPECT_EQ(list, (std::vector{3, 2, 1}));

    LvRandom::Init(1);
    LvRandom before = LvRandom::Stream(RandomSeedType::Normal);
    EXPECT_EQ(Utils::GetRandomOffset(0), LvVector2::zero);
    // A zero radius must not touch the stream.
    EXPECT_EQ(LvRandom::Stream(RandomSeedType::Normal), before);
    // The radius is given in thousandths, so 1000 means 1. The small margin allows for fixed-point
    // rounding.
    for (int i = 0; i < 100; i++) EXPECT_LT(Utils::GetRandomOffset(1000).magnitude(), FP::One + FP::EN3);
}

TEST(EaseTest, CurvesBeginAndEndWhereTheyShould) {
    // Halfway, the curve has covered 1 - 0.5 * 0.5 = 0.75 of the distance.
    EXPECT_EQ(LvEaseFunctions::EaseOutQuad(FP(0), FP(10), FP::Half), FP::FromDouble(7.5));
    EXPECT_EQ(LvEaseFunctions::EaseOutQuad(LvVector2(0, 4), LvVector2(10, 4), 1), LvVector2(10, 4));
    EXPECT_EQ(LvEaseFunctions::EaseOutBack(FP(0), FP(10), FP::One), FP(10));
    // This curve overshoots its goal on the way and returns to it at the end.
    EXPECT_GT(LvEaseFunctions::EaseOutBack(FP(0), FP(10), FP::Half), FP(10));
    EXPECT_EQ(LvEaseFunctions::EaseOutBack(LvVector2(3, 0), LvVector2(5, 5), 1), LvVector2(5, 5));
}

TEST(ConversionsTest, TimesSpeedsAndSteps) {
    // The fixed-point result lies below 3, so comparing it with 3 for equality would fail.
    EXPECT_LT(Utils::ToMilliFP(3000), FP(3));
    EXPECT_EQ(Utils::CalculateMoveSpeed(6, 3), FP(4));
    // 9.9 of 10 in five steps is 4.95, cut to 4. Values past the end stay at the last step, and a
    // goal of 0 counts as reached.
    EXPECT_EQ(Utils::CalculateProgess(9.9f, 10, 5), 4);
    EXPECT_EQ(Utils::CalculateProgess(12, 10, 5), 4);
    EXPECT_EQ(Utils::CalculateProgess(0, 0, 5), 4);
    EXPECT_THROW(Utils::StopStopWatch(Utils::StartStopWatch() + 1), std::out_of_range);

    MainThread::ClaimForThisThread();
    int runs = 0;
    Utils::AutoExecuteInMainThread([&] { runs++; });
    EXPECT_EQ(runs, 1);
    // From another thread the call is merely queued, and runs stays at 1 until Drain. Joining
    // first ensures that the call is in the queue.
    std::thread([&] { Utils::AutoExecuteInMainThread([&] { runs++; }); }).join();
    EXPECT_EQ(runs, 1);
    MainThread::Drain();
    EXPECT_EQ(runs, 2);
}

TEST(AnglesTest, WrapAndMirror) {
    EXPECT_EQ(Utils::NormalDegree(190.0f), -170);
    // The float version leaves angles below -180 as they are, while the fixed-point version wraps
    // them to 170.
    EXPECT_EQ(Utils::NormalDegree(-190.0f), -190);
    EXPECT_EQ(Utils::NormalDegree(FP(-190)), FP(170));
    EXPECT_EQ(Utils::NormalDegree(FP(540)), FP(180));
    EXPECT_EQ(Utils::NormalDegree360(FP(-30)), FP(330));
    // The integer version counts tenths of a degree, so a full turn is 3600 and -300 becomes 3300.
    EXPECT_EQ(Utils::NormalDegree360(-300), 3300);
    // Mirrors left and right: 180 - 120 = 60, and -180 + 150 = -30 for angles below the axis.
    EXPECT_EQ(Utils::MirrorDegree(120), 60);
    EXPECT_EQ(Utils::MirrorDegree(-150), -30);
    EXPECT_EQ(Utils::DegreeToDirection(90), LvVector2(0, 1));
    // The offset from the centre is (1, 0). A quarter turn counterclockwise makes it (0, 1), which
    // ends at (1, 2).
    const Vector2 turned = Utils::RotateByPoint({2, 1}, {1, 1}, 90);
    EXPECT_NEAR(turned.x, 1, 1e-6);
    EXPECT_NEAR(turned.y, 2, 1e-6);
    // The second argument is a direction and not a point, and needs no unit length: the line is y
    // = 1, so the nearest point to (3, 7) is (3, 1).
    EXPECT_LT(LvVector2::Distance(Utils::NearestPointOnLine({0, 1}, {5, 0}, {3, 7}), {3, 1}), FP::EN3);
}
