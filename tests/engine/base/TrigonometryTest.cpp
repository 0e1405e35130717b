/*
 * Checks the trigonometric functions of FP in three ways: exact values at the corners, closeness
 * to the standard library around the circle, and one hash over results across the tables. The
 * tolerances differ by function, since the fast forms and the inverse functions are coarser. Some
 * LvMath helpers and the turn of a quaternion about z are checked along with them.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "engine/base/LvMath.h"
#include "engine/base/LvQuaternion.h"
#include "tests/engine/Fixed.h"

using namespace vobrk;

namespace {

TEST(TrigonometryTest, ValuesAtTheCorners) {
    // Acos takes input beyond -1 and 1 as the nearer end, so 2 gives 0 and the very low NaN gives
    // Pi. Atan2 gives exactly a quarter turn when x is only 2^-16 of y. Lerp goes on past its end:
    // 2 + (4 - 2) * 2 = 6.
    const std::pair<FP, FP> cases[] = {
        {FP::Sin(0), 0},
        {FP::Sin(FP::PiOver2), 1},
        {FP::Sin(-FP::PiOver2), -1},
        {FP::Sin(FP::Pi), 0},
        {FP::Cos(0), 1},
        {FP::Cos(FP::Pi), -1},
        {FP::FastSin(Raw(0x1921FB543)), 1},
        {FP::Acos(1), 0},
        {FP::Acos(-1), FP::Pi},
        {FP::Acos(0), FP::PiOver2},
        {FP::Acos(2), 0},
        {FP::Acos(FP::NaN), FP::Pi},
        {FP::Acos(200000), 0},
        {FP::Atan2(0, 0), 0},
        {FP::Atan2(1, 0), FP::PiOver2},
        {FP::Atan2(-1, 0), -FP::PiOver2},
        {FP::Atan2(0, -1), FP::Pi},
        {FP::Atan2(1, Raw(0x10000)), FP::PiOver2},
        {FP::Atan2(1, Raw(-0x10000)), FP::PiOver2},
        {FP::Atan2(-1, Raw(-0x10000)), -FP::PiOver2},
        {LvMath::Clamp(5, 3, 1), 3},
        {LvMath::Max(1, 3, 2), 3},
        {LvMath::Lerp(2, 4, 2), 6},
        {LvMath::Distance(2, 4), 2},
    };
    for (int i = 0; i < static_cast<int>(std::size(cases)); i++)
        EXPECT_EQ(cases[i].first, cases[i].second) << i;
}

TEST(TrigonometryTest, FollowsTheRealFunctionsAroundTheCircle) {
    for (int i = -700000; i <= 700000; i += 7) {
        // The LL matters: 700000 * 50021 is about 3.5e10, too much for 32 bits. Divided by 2^32 it
        // is about 8.15 radians.
        const FP angle = Raw(i * 50021LL);  // a good turn and a quarter to either side
        const double real = angle.AsDouble();
        ASSERT_NEAR(FP::Sin(angle).AsDouble(), std::sin(real), 7e-5) << real;
        ASSERT_NEAR(FP::Cos(angle).AsDouble(), std::cos(real), 7e-5) << real;
        ASSERT_NEAR(FP::FastSin(angle).AsDouble(), std::sin(real), 3e-4) << real;
        ASSERT_NEAR(FP::FastCos(angle).AsDouble(), std::cos(real), 3e-4) << real;
        // Near its poles the tangent grows without limit and no fixed tolerance would hold, so 0
        // is compared with 0 there.
        const bool steep = std::abs(std::cos(real)) < 0.01;
        ASSERT_NEAR(steep ? 0 : FP::Tan(angle).AsDouble(), steep ? 0 : std::tan(real), 0.2) << real;

        const FP x = FP::Cos(angle), y = FP::Sin(angle);
        ASSERT_NEAR(FP::Atan2(y, x).AsDouble(), std::atan2(y.AsDouble(), x.AsDouble()), 5e-3) << real;
        // The arc cosine is steep near -1 and 1: from 1 to 1 - 1/12867 it already changes by about
        // 0.012, hence the wide tolerance.
        ASSERT_NEAR(FP::Acos(x).AsDouble(), std::acos(x.AsDouble()), 0.022) << real;
        ASSERT_NEAR(FP::Asin(x).AsDouble(), std::asin(x.AsDouble()), 0.022) << real;
    }
}

// Both ends of every table step, so that one other bit in a table shows. The value was checked against
// tables of correctly rounded functions.
TEST(TrigonometryTest, EveryTableEntryIsPinned) {
    uint64_t hash = 14695981039346656037u;
    const auto add = [&](FP value) {
        // Each value is mixed into the hash of those before it, so the order of the calls below is
        // part of the expected number.
        hash = (hash ^ static_cast<uint64_t>(value.RawValue())) * 1099511628211u;
    };
    for (int i = 0; i <= 12866; i++) {
        // Multiplying before dividing rounds the quotient only once, and i = 12866 gives PiOver2
        // itself.
        add(FP::Sin(FP::PiOver2 * i / 12866));
        add(FP::Tan(FP::PiOver2 * i / 12866));
        add(FP::Acos(FP(i) / 12867));
    }
    EXPECT_EQ(hash, 17682436795470876925u);
}

TEST(TrigonometryTest, QuaternionAboutZ) {
    // A quaternion holds half the angle: z is the sine of 90 degrees and w its cosine.
    const LvQuaternion turn = LvQuaternion::Euler(0, 0, 180);
    EXPECT_EQ(turn.x, 0);
    EXPECT_EQ(turn.y, 0);
    EXPECT_EQ(turn.z, 1);
    EXPECT_EQ(turn.w, 0);
    EXPECT_EQ(LvQuaternion::Euler(0, 0, 0).w, LvQuaternion::identity.w);
}

}  // namespace
