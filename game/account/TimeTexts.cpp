#include "game/account/TimeTexts.h"

#include <algorithm>
#include <cstdlib>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "game/account/UserDataManager.h"
#include "game/core/TextUtils.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

namespace {

constexpr int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
constexpr int64_t serverZone = 8 * hour, dayBegins = 6 * hour;
constexpr const char* units[] = {"Day", "Hour", "Minute", "Second"};

int64_t Now() { return Clock::UnixMilliseconds() / 1000; }

std::array<int, 4> Parts(int64_t seconds) {
    return {static_cast<int>(seconds / day), static_cast<int>(seconds / hour % 24),
            static_cast<int>(seconds / minute % 60), static_cast<int>(seconds % 60)};
}

std::string Unit(size_t part) { return UIUtils::FastGetBaseTxLocalizeConfigLocalize(units[part], 0); }

// In some languages a space follows each unit.
std::string WithoutEnd(std::string text) {
    if (text.ends_with(' ')) text.pop_back();
    return text;
}

// The parts until the one numbered `end`, without those that are 0.
std::string Format(int64_t seconds, size_t end, size_t first = 0) {
    const auto parts = Parts(seconds);
    std::string text;
    for (size_t i = first; i < end; i++) {
        if (parts[i] > 0) text += std::to_string(parts[i]) + Unit(i);
    }
    return WithoutEnd(std::move(text));
}

int64_t LeftUntil(int64_t endTime) {
    return endTime - UserDataManager::Instance()->activityTime.CurrentUnixTime();
}

}  // namespace

std::tm UIUtils::ConvertLongToDateTime(int64_t timestamp) {
    const std::time_t there = timestamp + serverZone;
    std::tm date{};
    gmtime_r(&there, &date);
    return date;
}

int UIUtils::CalculateDaysDifference(int64_t start, int64_t end) {
    auto dayOf = [](int64_t time) { return (time + serverZone - dayBegins + day - 1) / day; };
    return static_cast<int>(dayOf(end) - dayOf(start));
}

bool UIUtils::NewCheckDayTime(int64_t time, int dayCount) {
    return CalculateDaysDifference(time, Now()) <= dayCount;
}

std::optional<std::array<int, 4>> UIUtils::CalculateRemainingTime2DHMS(int64_t endTime) {
    const int64_t left = LeftUntil(endTime);
    if (left >= 0) return Parts(left);
    Log::Info("==============时间戳{0}已过期!==================", endTime);
    return {};
}

bool UIUtils::CalculateRemainingTimeIsMorethanSomeDays(int64_t endTime, int dayNum) {
    return dayNum * day < LeftUntil(endTime);
}

std::string UIUtils::FormatTimeLeftddHHmm(int64_t seconds) { return Format(seconds, 3); }
std::string UIUtils::FormatTimeLeftddHHmmSS(int64_t seconds) { return Format(seconds, 4); }

std::string UIUtils::FormatTimeLeftInTwo(int64_t seconds) {
    if (seconds <= 0) return "0" + Unit(3);
    const auto parts = Parts(seconds);
    constexpr int many = 30;  // days: then hours say nothing
    const size_t first = std::ranges::find_if(parts, [](int part) { return part > 0; }) - parts.begin();
    const size_t count = parts[0] >= many ? 1 : 2;
    return Format(seconds, std::min(first + count, parts.size()), first);
}

std::string UIUtils::ShowRemainTimeByTwoDifferentWay(int64_t seconds) {
    return seconds < minute ? FormatTimeLeftddHHmmSS(seconds) : FormatTimeLeftddHHmm(seconds);
}

std::string UIUtils::ConventLongTimeToString(int64_t time, int num) {
    const auto parts = Parts(time);
    const size_t count = num >= 1 && num <= 3 ? num : 4;
    std::string text;
    for (size_t i = 0; i < count; i++) {
        text += Utils::ColorText(std::to_string(parts[i]), Utils::Int2Color(0xF7C323)) + Unit(i);
    }
    return WithoutEnd(std::move(text));
}

std::string UIUtils::GetRemainTimeByDay(int endWeekDay, int endWeekHour) {
    const std::tm now = ConvertLongToDateTime(UserDataManager::Instance()->activityTime.CurrentUnixTime());
    int64_t left = (endWeekDay - now.tm_wday) * day + (endWeekHour - now.tm_hour) * hour -
                   now.tm_min * minute - now.tm_sec;
    if (left < 0) left += 7 * day;
    return FormatTimeLeftddHHmm(left);
}

std::string UIUtils::ConvertToChinese(int input) {
    static constexpr const char* digits[] = {"零", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
    static constexpr const char* places[] = {"千", "百", "十", ""};
    static constexpr const char* groups[] = {"亿", "万", ""};
    if (input == 0) return digits[0];
    std::string text, number = Text("{0:012}", std::llabs(input));
    for (int group = 0; group < 3; group++) {
        bool isEmpty = true;
        bool isZeroDue = false;  // several zeros in a row are written once, those at the end not at all
        for (int place = 0; place < 4; place++) {
            const int digit = number[group * 4 + place] - '0';
            if (digit == 0) {
                isZeroDue = !text.empty();
                continue;
            }
            if (std::exchange(isZeroDue, false)) text += digits[0];
            const bool isTen = text.empty() && digit == 1 && place == 2;  // 十五, not 一十五
            text += isTen ? places[place] : Text("{0}{1}", digits[digit], places[place]);
            isEmpty = false;
        }
        if (!isEmpty) text += groups[group];
    }
    return (input < 0 ? "-" : "") + text;
}

}  // namespace vobrk
