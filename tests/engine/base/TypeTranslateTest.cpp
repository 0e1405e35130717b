/*
 * Fixes which texts the translators accept as numbers, flags and fixed-point vectors, and that the
 * rest throw instead of giving a default.
 */
#include <gtest/gtest.h>

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/LockvaneTypeTranslate.h"

using namespace vobrk;

namespace {

TEST(TypeTranslateTest, ReadsNumbersWithBlanksAndSignsAndNothingElse) {
    EXPECT_EQ(BaseTypeTranslate::ToInt(" +07\r\n"), 7);
    EXPECT_EQ(BaseTypeTranslate::ToInt("-2147483648"), -2147483648);
    // Commas may group the whole part: 1000.5 times 10 is 10005. After the decimal point a comma
    // is refused, as "0.5,3" below shows.
    EXPECT_EQ(BaseTypeTranslate::ToFloat("-1,000.5e1"), -10005);
    EXPECT_TRUE(BaseTypeTranslate::ToBool("2"));
    for (const char* text : {"", " ", "2147483648", "1.5", "1 2", "+-1", "0x10", "seven"}) {
        EXPECT_ANY_THROW(BaseTypeTranslate::ToInt(text)) << text;
    }
    EXPECT_EQ(BaseTypeTranslate::ToByte("-0"), 0);
    // A flag is read as a number from 0 to 255, so even the word true is refused.
    for (const char* text : {"-1", "--0", "-", "256", "true"})
        EXPECT_ANY_THROW(BaseTypeTranslate::ToBool(text)) << text;
    for (const char* text : {"", "inf", "nan", "0.5,3", "1e99", "0x1p3"}) {
        EXPECT_ANY_THROW(BaseTypeTranslate::ToFloat(text)) << text;
    }
}

TEST(TypeTranslateTest, FixedPointTextsKeepEveryBit) {
    // Raw integers are written instead of decimals, so the smallest negative step and the largest
    // value come back unchanged.
    LvVector value(FP::Pi, FP::FromRaw(-1), FP::MaxValue);
    EXPECT_EQ(LockvaneTypeTranslate::ToLvVector(LockvaneTypeTranslate::ToTranslateStr(value)), value);
    EXPECT_EQ(LockvaneTypeTranslate::ToTranslateStr(FP::Half), "2147483648");
    // 4294967296 is 2^32, the raw value of 1. A third part is ignored, but a missing second one
    // throws.
    EXPECT_EQ(LockvaneTypeTranslate::ToLvVector2("4294967296_0_5"), LvVector2::right);
    EXPECT_ANY_THROW(LockvaneTypeTranslate::ToLvVector2("4294967296"));
}

}  // namespace
