#include "game/account/TimeTexts.h"

#include "engine/assets/Localisation.h"
#include "engine/base/Clock.h"
#include "game/core/TextUtils.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

class TimeTextsTest : public AccountFixture {
protected:
    void SetUp() override {
        AccountFixture::SetUp();
        Localisation::RefreshSources();
    }
};

constexpr int64_t at(int day, int hour, int minute) {  // in UTC+8
    return day * 86400 + (hour - 8) * 3600 + minute * 60;
}

TEST_F(TimeTextsTest, TheEventsDaysBeginAtSix) {
    auto days = UIUtils::CalculateDaysDifference;
    EXPECT_EQ(days(at(100, 5, 59), at(100, 6, 1)), 1);
    EXPECT_EQ(days(at(100, 6, 0), at(100, 23, 0)), 1);
    EXPECT_EQ(days(at(100, 6, 1), at(100, 23, 0)), 0);
    EXPECT_EQ(days(at(100, 6, 1), at(101, 6, 0)), 0);
    EXPECT_EQ(days(at(102, 7, 0), at(100, 7, 0)), -2);
    EXPECT_EQ(UIUtils::ConvertLongToDateTime(0).tm_hour, 8);

    Clock::Lead clock(at(20000, 12, 0) * 1000);
    EXPECT_TRUE(UIUtils::NewCheckDayTime(at(20000, 7, 0), 0));
    EXPECT_FALSE(UIUtils::NewCheckDayTime(at(20000, 5, 0), 0));
}

TEST_F(TimeTextsTest, ATimeLeftIsToldInItsParts) {
    EXPECT_EQ(UIUtils::FormatTimeLeftddHHmm(3 * 86400 + 5 * 60), "3天5分钟");
    EXPECT_EQ(UIUtils::FormatTimeLeftddHHmm(59), "");
    EXPECT_EQ(UIUtils::ShowRemainTimeByTwoDifferentWay(59), "59秒");
    EXPECT_EQ(UIUtils::ShowRemainTimeByTwoDifferentWay(3661), "1小时1分钟");
    EXPECT_EQ(UIUtils::ConventLongTimeToString(90061, 2),
              "<color=#F7C323>1</color>天<color=#F7C323>1</color>小时");

    EXPECT_EQ(UIUtils::FormatTimeLeftInTwo(4 * 86400 + 8 * 3600 + 60), "4天8小时");
    EXPECT_EQ(UIUtils::FormatTimeLeftInTwo(369 * 86400 + 23 * 3600), "369天");
    Localisation::SetLanguage("English");
    EXPECT_EQ(UIUtils::FormatTimeLeftInTwo(4 * 86400 + 8 * 3600), "4 d 8 h");
    Localisation::SetLanguage("Chinese");

    Clock::Lead clock(1'750'000'000'000);  // the device's is wrong
    UserDataManager::Instance()->activityTime.SetCurLoginTime(1'750'345'678);
    const std::tm now = UIUtils::ConvertLongToDateTime(1'750'345'678);
    const int64_t sinceHour = now.tm_min * 60 + now.tm_sec;
    EXPECT_EQ(UIUtils::GetRemainTimeByDay(now.tm_wday, now.tm_hour),
              UIUtils::FormatTimeLeftddHHmm(7 * 86400 - sinceHour));
    EXPECT_EQ(UIUtils::GetRemainTimeByDay(now.tm_wday, now.tm_hour + 1),
              UIUtils::FormatTimeLeftddHHmm(3600 - sinceHour));
}

TEST_F(TimeTextsTest, NumbersAreWrittenInChinese) {
    const std::pair<int, const char*> numbers[] = {{0, "零"},
                                                   {10, "十"},
                                                   {15, "十五"},
                                                   {20, "二十"},
                                                   {105, "一百零五"},
                                                   {110, "一百一十"},
                                                   {-7, "-七"},
                                                   {10005, "一万零五"},
                                                   {10015, "一万零一十五"},
                                                   {100000, "十万"},
                                                   {1000000, "一百万"},
                                                   {1203456, "一百二十万三千四百五十六"},
                                                   {100010000, "一亿零一万"}};
    for (auto& [number, text] : numbers) EXPECT_EQ(UIUtils::ConvertToChinese(number), text);
}

}  // namespace
