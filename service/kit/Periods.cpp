#include "service/kit/Periods.h"

#include "service/kit/Registered.h"

namespace vobrk::Periods {

namespace {

constexpr int64_t secondsOfDay = 86400, daysBeforeMonday = 3;  // the first day of Unix time was a Thursday
constexpr int64_t sixHoursLater = 2 * 3600;                    // in UTC

const KeptTable counters(
    "CREATE TABLE IF NOT EXISTS counters(uid TEXT, name TEXT, period INTEGER, value INTEGER,"
    " PRIMARY KEY(uid, name))");

}  // namespace

int64_t Of(Period period, int64_t now) {
    const int64_t day = (now / 1000 + sixHoursLater) / secondsOfDay;
    return period == Ever ? 0 : period == Daily ? day : (day + daysBeforeMonday) / 7;
}

int64_t EndOf(Period period, int64_t now) {
    const int64_t next = Of(period, now) + 1;
    const int64_t day = period == Weekly ? next * 7 - daysBeforeMonday : next;
    return period == Ever ? INT64_MAX : (day * secondsOfDay - sixHoursLater) * 1000;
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

int64_t Add(Service& service, const std::string& uid, const std::string& name, Period period, int64_t by) {
    const int64_t value = Number(service, uid, name, period) + by;
    SetNumber(service, uid, name, period, value);
    return value;
}

}  // namespace vobrk::Periods
