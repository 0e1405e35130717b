/*
 * Checks vector arithmetic, turns and text, and the random streams whose draws must be repeatable.
 * Expected vectors are often given to the raw bit, since a different order of rounding would
 * already change them. The random tests seed again or copy a generator to compare two runs from
 * the same state.
 */
#include <gtest/gtest.h>

#include "engine/base/LvRandom.h"
#include "engine/base/LvVector2.h"
#include "tests/engine/Fixed.h"

using namespace vobrk;

namespace {

TEST(LvVector2Test, LengthsAndDirections) {
    EXPECT_EQ(LvVector2(3, 4).magnitude(), 5);
    // These are 3 and 4 times 0x33333333, the rounded 1/5. Dividing each part by 5 would round the
    // last digits up.
    EXPECT_EQ(LvVector2(3, 4).normalized(), LvVector2(Raw(0x99999999), Raw(0xCCCCCCCC)));
    EXPECT_EQ(LvVector2::zero.normalized(), LvVector2::zero);
    // Again the inverse comes first: 1 / 0 is defined as -1, and each part is multiplied by it.
    EXPECT_EQ(LvVector2(2, 4) / 0, LvVector2(-2, -4));
    EXPECT_EQ(LvVector2::Distance({1, 1}, {4, 5}), 5);
    EXPECT_EQ(LvVector2::Reflect({1, -1}, {0, 1}), LvVector2(1, 1));
    EXPECT_EQ(LvVector2::Lerp({1, 2}, {3, 5}, 2), LvVector2(3, 5));
    EXPECT_EQ(LvVector2::LerpUnclamped({1, 2}, {3, 5}, 2), LvVector2(5, 8));
    EXPECT_EQ(LvVector(2, 3, 6).magnitude(), 7);
    EXPECT_EQ(LvVector::Cross(LvVector::right, LvVector::up), LvVector::forward);
}

TEST(LvVector2Test, Turns) {
    EXPECT_EQ(LvVector2::RotateByPoint({1, 0}, {0, 0}, 90), LvVector2(0, 1));
    // The offset from the centre is (1, 0). Turned by -90 degrees it is (0, -1), which added to
    // (2, 1) gives (2, 0).
    EXPECT_EQ(LvVector2::RotateByPoint({3, 1}, {2, 1}, -90), LvVector2(2, 0));
    EXPECT_EQ(LvVector2::RotateByOrigin({1, 0}, 180), LvVector2(-1, 0));
    EXPECT_EQ(LvVector2::Angle({1, 0}, {0, 1}), FP(90) - Raw(1));
    EXPECT_EQ(LvVector2::SignedRadian({1, 0}, {0, -1}), -FP::PiOver2);
}

TEST(LvVector2Test, TextHasOneDecimalOrTheRawValues) {
    EXPECT_EQ(LvVector2(FP(3) / 2, -FP::EN3).ToString(), "(1.5, 0.0)");
    EXPECT_EQ(LvVector(1, 2, -3).ToString(), "(1.0, 2.0, -3.0)");
    FP::rawText = true;
    EXPECT_EQ(LvVector2(FP::Half, -1).ToString(), "(2147483648, -4294967296)");
    FP::rawText = false;
}

TEST(LvRandomTest, DrawsThePublishedSequenceWithinTheBounds) {
    // The first draw of std::mt19937 with this seed is 3499211612, and Next gives half of it, a
    // value that is not negative.
    EXPECT_EQ(LvRandom(5489).Next(), 1749605806);
    LvRandom random(1);
    for (int i = 0; i < 1000; i++) {
        // Bounds in the wrong order are swapped, and the upper one is excluded for integers: 2 to
        // 4. Fixed-point draws may reach both ends.
        const int32_t swapped = random.Next(5, 2);
        ASSERT_TRUE(swapped >= 2 && swapped <= 4);
        const FP decimal = random.Next(-1.5f, 0.25f);
        ASSERT_TRUE(decimal >= FP(-3) / 2 && decimal <= FP::Quarter) << decimal.ToString();
    }
    EXPECT_GE(random.Next(INT32_MIN, INT32_MAX), INT32_MIN);
    // An empty range passes every weight, and moves the stream on.
    LvRandom twin = random;
    EXPECT_EQ(random.Next(7, 7), 7 + twin.Next());
    EXPECT_EQ(random, twin);
}

TEST(LvRandomTest, StreamsBeginAlikeAndMoveApart) {
    LvRandom::Init(42);
    const int32_t first = LvRandom::Range(0, 1000, RandomSeedType::Skill);
    LvRandom::CallNext();
    // The streams start from the same seed but move separately, so neither the Skill draw nor
    // CallNext has moved GoldFall.
    EXPECT_EQ(LvRandom::Range(0, 1000, RandomSeedType::GoldFall), first);

    LvRandom::Init(42);
    const LvVector point = LvRandom::insideUnitSphere();
    LvRandom::Init(42);
    // Separate declarators are evaluated from left to right. As arguments of one call the three
    // draws could happen in any order.
    const FP x = LvRandom::value(), y = LvRandom::value(), z = LvRandom::value();
    EXPECT_EQ(point, LvVector(x, y, z));
}

}  // namespace
