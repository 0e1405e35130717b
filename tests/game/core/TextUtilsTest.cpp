/*
 * Fixes the exact texts the game shows for countdowns, numbers and terms, and how ids are split
 * into name and level.
 */
#include "game/core/TextUtils.h"

#include <gtest/gtest.h>

using namespace vobrk;

TEST(TextUtilsTest, WritesNumbersAndTimesTheWayTheGameDoes) {
    // Fractions round up, so a countdown does not show zero while time is left.
    EXPECT_EQ(Utils::DeltaTimeCountdown(0.2f), "00:01");
    // Without the hours flag the minutes run past 59.
    EXPECT_EQ(Utils::DeltaTimeCountdown(6000), "100:00");
    EXPECT_EQ(Utils::DeltaTimeCountdown(3725, true), "01:02:05");
    EXPECT_EQ(Utils::DeltaTimeCountdown(-1, true), "00:00:00");
    // The exact wording matters: the zero inside 105 is not written, but the one at the end of 10
    // is.
    for (auto [number, words] : {std::pair{12, "一十二"}, {105, "一百五"}, {10, "一十零"}, {7, "七"}}) {
        EXPECT_EQ(Utils::NumberToChinese(number), words);
    }
    // Three digit counts in one number: 1 * 100 + 2 * 10 + 10 / 10 = 121.
    EXPECT_EQ(Utils::SizeOfInt(9) * 100 + Utils::SizeOfInt(10) * 10 + Utils::SizeOfInt(2147483647) / 10, 121);
    EXPECT_EQ(Utils::Get1000NumRound(1499), 1);
    EXPECT_EQ(Utils::Get1000NumRound(1500), 2);
    std::tm local = Utils::GetCurrentTime(1'750'000'000);
    // Converting back makes the check independent of the local time zone.
    EXPECT_EQ(std::mktime(&local), 1'750'000'000);
}

TEST(TextUtilsTest, SplitsAndJoinsIds) {
    std::string name;
    int level = 0;
    Utils::GetBaseStrAndLevel("Sword12", name, level);
    EXPECT_EQ(name + "," + std::to_string(level), "Sword,12");
    // Both outputs still hold the values of the previous call, so this also shows that a missing
    // level is reset to 0.
    Utils::GetBaseStrAndLevel("Sword", name, level);
    EXPECT_EQ(name + "," + std::to_string(level), "Sword,0");
    Utils::GetBaseStrAndLevel("7", name, level);
    EXPECT_EQ(name + "," + std::to_string(level), ",7");
    EXPECT_EQ(Utils::GetWeaponSerialize("", ""), "");
    EXPECT_EQ(Utils::GetWeaponSerialize("", "W"), "1^$W^");
}

TEST(TextUtilsTest, ShowsATermWithoutATextAsItIs) {
    EXPECT_EQ(Utils::GetTranslationSafely("no such term"), "no such term");
    EXPECT_EQ(Utils::FormatTerm("costs {0}", 5), "costs 5");
    // A placeholder without a matching argument stays in the text.
    EXPECT_EQ(Utils::FormatTerm("costs {1}", 5), "costs {1}");
}
