#include "service/kit/Periods.h"

#include "service/kit/Registered.h"

namespace vobrk::Periods {

namespace {

constexpr int64_t hour = 3600, day = 24 * hour, week = 7 * day;

// How long they are, and how far the first had come when Unix time began: on a Thursday, at eight by this
// clock.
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

const KeptTable counters(
    "CREATE TABLE IF NOT EXISTS counters(uid TEXT, name TEXT, period INTEGER, value INTEGER,"
    " PRIMARY KEY(uid, name))");

}  // namespace

int64_t Of(Period period, int64_t now) {
    const auto [seconds, before] = LengthOf(period);
    return period == Ever ? 0 : (now / 1000 + before) / seconds;
}

int64_t EndOf(Period period, int64_t now) {
    const auto [seconds, before] = LengthOf(period);
    return period == Ever ? INT64_MAX : ((Of(period, now) + 1) * seconds - before) * 1000;
}

int64_t Number(Service& service, const std::string& uid, const std::string& name, Period period) {
    return Number(service, uid, name, period, service.Now());
}

int64_t Number(Service& service, const std::string& uid, const std::string& name, Period period,
               int64_t time) {
    auto rows = service.database.Run("SELECT value FROM counters WHERE uid = ? AND name = ? AND period = ?",
                                     {uid, name, Of(period, time)});
    return rows.empty() ? 0 : rows[0].Number(0);
}

void SetNumber(Service& service, const std::string& uid, const std::string& name, Period period,
               int64_t value) {
    service.database.Run("INSERT OR REPLACE INTO counters VALUES(?, ?, ?, ?)",
                         {uid, name, Of(period, service.Now()), value});
}

void Forget(Service& service, const std::string& uid, const std::string& names, const std::string& butFor) {
    service.database.Run("DELETE FROM counters WHERE uid = ? AND name GLOB ? AND name NOT GLOB ?",
                         {uid, names, butFor});
}

int64_t Add(Service& service, const std::string& uid, const std::string& name, Period period, int64_t by) {
    const int64_t value = Number(service, uid, name, period) + by;
    SetNumber(service, uid, name, period, value);
    return value;
}

}  // namespace vobrk::Periods
