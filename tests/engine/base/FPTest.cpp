/*
 * Pins the results of FP, a signed number with 32 fraction bits in 64, down to the last raw bit.
 * SlowDivide and SlowSqrt work out quotient and root one binary digit at a time, and a long random
 * run compares the FP operators with them. The other tests fix the results at the edges: division
 * by zero, wrapping, ties, floats out of range and text. The raw text switch is shared by all FP
 * values, so a test that sets it must set it back.
 */
#include "engine/base/FP.h"

#include <gtest/gtest.h>

#include <bit>
#include <cmath>
#include <limits>
#include <random>
#include <stdexcept>

#include "tests/engine/Fixed.h"

using namespace vobrk;

namespace {

// The quotient and the root bit by bit, to compare the fast ones with.
FP SlowDivide(FP a, FP b) {
    if (b == 0) return -1;
    const bool negative = (a.RawValue() < 0) != (b.RawValue() < 0);
    const auto size = [](FP value) {
        const uint64_t bits = static_cast<uint64_t>(value.RawValue());
        // Negating as unsigned also gives the right size, 2^63, for the lowest raw value, where a
        // signed negation would overflow.
        return value < 0 ? 0 - bits : bits;
    };
    uint64_t rest = 0, quotient = 0;
    // Long division of the dividend shifted left by 33: 32 places for the fraction and one more to
    // round by. Steps 96 to 33 bring in its 64 bits, the rest bring in zeros.
    for (int bit = 63 + 33; bit >= 0; bit--) {
        const bool carry = rest >> 63;
        rest = rest << 1 | (bit >= 33 ? size(a) >> (bit - 33) & 1 : 0);
        // A set top bit with a step still to go means that the quotient does not fit, so the
        // result saturates by sign.
        if (quotient >> 63) return negative ? FP::MinValue : FP::MaxValue;
        quotient <<= 1;
        if (carry || rest >= size(b)) {
            rest -= size(b);
            quotient |= 1;
        }
    }
    // Drops the extra digit and rounds a half away from zero, since the sign is put on afterwards.
    const int64_t result = static_cast<int64_t>((quotient + 1) >> 1);
    return Raw(negative ? -result : result);
}

FP SlowSqrt(FP value) {
    uint64_t num = static_cast<uint64_t>(value.RawValue()), result = 0, bit = uint64_t{1} << 62;
    while (bit > num) bit >>= 2;
    // The first pass finds the whole root of the raw value, the second 16 more binary digits,
    // which together give the root of the raw value times 2^32.
    for (int pass = 0; pass < 2; pass++) {
        for (; bit != 0; bit >>= 2) {
            const bool fits = num >= result + bit;
            if (fits) num -= result + bit;
            result = (result >> 1) + (fits ? bit : 0);
        }
        if (pass == 1) break;
        const bool large = num > 0xFFFFFFFF;
        // A rest of more than 32 bits would lose its top in the shift, so a half is added to the
        // root and its cost taken from the rest beforehand.
        num = large ? ((num - result) << 32) - 0x80000000 : num << 32;
        result = (result << 32) + (large ? 0x80000000 : 0);
        bit = 1 << 30;
    }
    // Rounds to nearest: the square of result + 1/2 exceeds that of result by result + 1/4, so a
    // rest above result lies past the half.
    return Raw(static_cast<int64_t>(result + (num > result)));
}

TEST(FPTest, ArithmeticRoundsWrapsAndSaturatesAsDefined) {
    EXPECT_EQ(FP(1) / 3, Raw(0x55555555));
    EXPECT_EQ(FP(-5) / 2, Raw(-0x280000000));
    EXPECT_EQ(FP(7) / 0, -1);
    EXPECT_EQ(FP::MaxValue / FP::Half, FP::MaxValue);
    EXPECT_EQ(FP::MinValue / FP::Half, FP::MinValue);
    EXPECT_EQ(FP::NaN / 1, FP::MinValue);
    EXPECT_EQ(FP::Pi / 180, FP::Deg2Rad);
    EXPECT_EQ(180 / FP::Pi, FP::Rad2Deg);

    // Products round down, not towards zero: -2^-64 becomes the raw value -1, while +2^-64 becomes
    // 0.
    EXPECT_EQ(Raw(-1) * Raw(1), Raw(-1));
    EXPECT_EQ(Raw(1) * Raw(1), 0);
    EXPECT_EQ(FP(1 << 30) * 2, FP(int64_t{1} << 31));  // wraps
    EXPECT_EQ(FP::PositiveInfinity + Raw(1), FP::NaN);

    // The remainder takes the sign of the dividend, and a zero divisor gives the dividend back.
    EXPECT_EQ(FP(-7) % 3, -1);
    EXPECT_EQ(FP(7) % 0, 7);
    EXPECT_EQ(FP::NaN % Raw(-1), 0);
    EXPECT_EQ(-FP::NaN, FP::MaxValue);
    EXPECT_EQ(FP::Abs(FP::NaN), FP::MaxValue);
    EXPECT_EQ(FP::FastAbs(FP::NaN), FP::NaN);
}

TEST(FPTest, FastProductQuotientAndRootEqualTheExactOnes) {
    std::mt19937_64 random(7);
    const auto draw = [&] {
        const int64_t wide = static_cast<int64_t>(random());
        // The random shift spreads the draws over all magnitudes. Without it nearly every value
        // would be huge and most quotients tiny.
        return wide >> random() % 64;
    };
    for (int i = 0; i < 2000000; i++) {
        const int64_t b = draw();
        int64_t a = draw();
        // 0 and -1 are left out because the integer division itself is undefined for zero and for
        // the lowest value by -1.
        if (i % 4 == 0 && b != 0 && b != -1) a = a / b * b + i % 3 - 1;  // next to a whole quotient
        ASSERT_EQ(Raw(a) / Raw(b), SlowDivide(Raw(a), Raw(b))) << a << " " << b;

        // The product from four halves; the exact one is their sum.
        const uint64_t highs = static_cast<uint64_t>(a >> 32) * static_cast<uint64_t>(b >> 32) << 32;
        // The low halves are unsigned and the high ones signed, so high * 2^32 + low holds for
        // negatives too: -1 is high -1 and low 0xFFFFFFFF.
        const uint64_t lowA = static_cast<uint32_t>(a), lowB = static_cast<uint32_t>(b);
        const uint64_t mixed = static_cast<uint64_t>(a >> 32) * lowB + static_cast<uint64_t>(b >> 32) * lowA;
        ASSERT_EQ((Raw(a) * Raw(b)).RawValue(), static_cast<int64_t>(highs + mixed + (lowA * lowB >> 32)));

        int64_t square = a & FP::MAX_VALUE;
        if (i % 4 == 0) {  // next to a square
            // At least one bit is shifted out, so root stays below 2^31 and its square plus one
            // fits.
            const int64_t root = static_cast<uint32_t>(a) >> (1 + i % 20);
            square = std::max<int64_t>(0, root * root + i % 3 - 1);
        }
        ASSERT_EQ(FP::Sqrt(Raw(square)), SlowSqrt(Raw(square))) << square;
    }
    EXPECT_EQ(FP::Sqrt(2), Raw(0x16A09E668));
    EXPECT_EQ(FP::Sqrt(0), 0);
    EXPECT_THROW(FP::Sqrt(-1), std::out_of_range);
}

TEST(FPTest, RoundingHasABandAroundTheHalf) {
    // Within about 500 raw steps of a half, Round treats the value as a tie and goes to the even
    // number. 3.5 less 500 steps gives 4, but less 501 steps it gives 3.
    const FP twoAndHalf = Raw(0x280000000);
    EXPECT_EQ(FP::Round(twoAndHalf), 2);
    EXPECT_EQ(FP::Round(twoAndHalf + 1), 4);
    EXPECT_EQ(FP::Round(twoAndHalf + Raw(600)), 3);
    EXPECT_EQ(FP::Round(twoAndHalf - Raw(400)), 2);
    EXPECT_EQ(FP::Round(twoAndHalf + 1 - Raw(500)), 4);
    EXPECT_EQ(FP::Round(twoAndHalf + 1 - Raw(501)), 3);
    EXPECT_EQ(FP::Round(-twoAndHalf), -2);
    EXPECT_EQ(FP::Round(-twoAndHalf - 1), -4);
    EXPECT_EQ(FP::RoundTraditional(twoAndHalf - Raw(400)), 3);
    EXPECT_EQ(FP::RoundTraditional(twoAndHalf - Raw(600)), 2);
    EXPECT_EQ(FP::RoundTraditional(-twoAndHalf), -2);
    EXPECT_EQ(FP::Floor(-FP::Half), -1);
    EXPECT_EQ(FP::Ceiling(-FP::Half), 0);
    EXPECT_EQ(FP::Ceiling(3), 3);
    // AsInt rounds down like Floor, where a C++ cast would give 0.
    EXPECT_EQ((-FP::Half).AsInt(), -1);
    EXPECT_EQ(FP::SignNoZero(0), 1);
    EXPECT_EQ(FP::Sign(0), 0);
}

TEST(FPTest, EveryFloatHasADefinedValue) {
    // Values from 2^31 saturate at the maximum. From 2^96, which times 2^32 is just beyond the
    // range of float, they give the same minimum as infinity does.
    const std::pair<float, int64_t> cases[] = {
        {0.1f, 0x199999A0},
        {-0.1f, -0x199999A0},
        {-1e-20f, 0},
        {0x1.fffffep30f, 0x7FFFFF8000000000},
        {0x1p31f, FP::MAX_VALUE},
        {0x1.fffffep95f, FP::MAX_VALUE},
        {0x1p96f, FP::MIN_VALUE},
        {-0x1p31f, FP::MIN_VALUE},
        {std::numeric_limits<float>::infinity(), FP::MIN_VALUE},
        {-std::numeric_limits<float>::infinity(), FP::MIN_VALUE},
        {std::numeric_limits<float>::quiet_NaN(), 0},
    };
    for (const auto& [value, raw] : cases) EXPECT_EQ(FP::FromFloat(value).RawValue(), raw) << value;
    EXPECT_EQ(FP::FromDouble(0.1), FP::EN1);
    EXPECT_EQ(FP::FromFloat(-2.75f).AsFloat(), -2.75f);
    EXPECT_EQ(FP::FromFloat(-2.75f).AsDouble(), -2.75);
}

TEST(FPTest, TextIsTheSameEverywhere) {
    // Ties go away from zero, a carry may reach the whole part (1.95 gives 2.0), and a value that
    // rounds to zero loses its minus sign.
    const std::tuple<FP, int, const char*> cases[] = {
        {12, 1, "12.0"},
        {-FP::Quarter, 1, "-0.3"},  // a tie
        {FP::Quarter, 1, "0.3"},
        {-FP::EN3, 1, "0.0"},
        {Raw(0x1F3333334), 1, "2.0"},
        {Raw(-0x1F3333334), 1, "-2.0"},
        {FP::EN2, 3, "0.010"},
        {-FP::Half, 0, "-1"},
        {FP::NaN, 1, "-2147483648.0"},
    };
    for (const auto& [value, decimals, text] : cases) EXPECT_EQ(value.ToFixed(decimals), text);

    EXPECT_EQ(FP::Half.ToString(), "0.5");
    EXPECT_EQ(FP(-100).ToString(), "-100");
    EXPECT_EQ(FP::Pi.ToString(), "3.141593");
    EXPECT_EQ((-FP::EN7).ToString(), "0");
    FP::rawText = true;
    EXPECT_EQ((-FP::Half).ToString(), "-2147483648");
    FP::rawText = false;
}

}  // namespace
