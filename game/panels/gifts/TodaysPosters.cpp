/*
 * Stores the second at which posters were switched off as text, and compares its calendar day with
 * today's.
 */
#include "game/panels/gifts/TodaysPosters.h"

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Clock.h"
#include "game/core/TextUtils.h"

namespace vobrk::TodaysPosters {

namespace {
int64_t Now() { return Clock::UnixMilliseconds() / 1000; }
}  // namespace

// The device's clock decides when the next day begins.
bool AreOff(const Setting<std::string>& since) {
    const std::tm then = Utils::GetCurrentTime(BaseTypeTranslate::ToLong(std::string(since)));
    const std::tm now = Utils::GetCurrentTime(Now());
    // The year is compared first, so the last day of a year comes before day 0 of the next.
    return std::pair(now.tm_year, now.tm_yday) <= std::pair(then.tm_year, then.tm_yday);
}

void SwitchOff(Setting<std::string>& since, bool isOff) { since = isOff ? std::to_string(Now()) : "0"; }

}  // namespace vobrk::TodaysPosters
