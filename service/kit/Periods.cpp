#include "service/kit/Periods.h"

#include "engine/base/Text.h"
#include "service/kit/Registered.h"

namespace vobrk::Periods {

namespace {

const KeptTable counters(
    "CREATE TABLE IF NOT EXISTS counters(uid TEXT, name TEXT, period INTEGER, value INTEGER,"
    " PRIMARY KEY(uid, name))");

}  // namespace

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
    SetNumber(service, uid, name, period, value, service.Now());
}

void SetNumber(Service& service, const std::string& uid, const std::string& name, Period period,
               int64_t value, int64_t time) {
    service.database.Run("INSERT OR REPLACE INTO counters VALUES(?, ?, ?, ?)",
                         {uid, name, Of(period, time), value});
}

int64_t Add(Service& service, const std::string& uid, const std::string& name, Period period, int64_t by) {
    const int64_t value = Number(service, uid, name, period) + by;
    SetNumber(service, uid, name, period, value);
    return value;
}

void ForgetBefore(Service& service, const std::string& uid, const std::string& name, int round) {
    for (auto [table, column] : {std::pair("counters", "name"), {"claims", "name"}, {"tasks", "list"}})
        service.database.Run(Text("DELETE FROM {0} WHERE uid = ?1 AND {1} GLOB ?2 || ' [0-9]*'"
                                  " AND CAST(substr({1}, length(?2) + 2) AS INTEGER) < ?3",
                                  table, column),
                             {uid, name, round});
}

}  // namespace vobrk::Periods
