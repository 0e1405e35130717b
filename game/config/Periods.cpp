#include "game/config/Periods.h"

namespace vobrk::Periods {

namespace {

constexpr int64_t hour = 3600, day = 24 * hour, week = 7 * day;

// How long a period is, and how much of the first one had passed when Unix time began. That was on a
// Thursday, at eight by the clock of UTC+8.
struct Length {
    int64_t seconds, before;
};
Length LengthOf(Period period) {
    switch (period) {
        case Daily:
            return {day, 2 * hour};
        case Weekly:
            return {week, 3 * day + 2 * hour};
        case UntilFriday:
            return {week, 6 * day + 2 * hour};
        default:
            return {week, 7 * day - 7 * hour};
    }
}

}  // namespace

int64_t Of(Period period, int64_t now) {
    const auto [seconds, before] = LengthOf(period);
    return period == Ever ? 0 : (now / 1000 + before) / seconds;
}

int64_t EndOf(Period period, int64_t now) {
    const auto [seconds, before] = LengthOf(period);
    return period == Ever ? INT64_MAX : ((Of(period, now) + 1) * seconds - before) * 1000;
}

}  // namespace vobrk::Periods
