#include "service/Vitality.h"

#include <algorithm>

#include "game/config/tables/Settings.h"

namespace vobrk {

namespace {

// As the client counts too.
int64_t Setting(const char* name) { return BaseSettingConfig::Instance->Get(name)->Value1; }
int64_t Full() { return Setting("VitalityMax"); }
int64_t SecondsForOne() { return Setting("RefreshVitality"); }

}  // namespace

// What is kept is when it will be full again: everything else follows from the time.
Vitality::Vitality(Database& database) : database(database) {
    database.Prepare([this] {
        this->database.Run("CREATE TABLE IF NOT EXISTS vitality(uid TEXT PRIMARY KEY, fullAt INTEGER)");
    });
}

int64_t Vitality::Milliseconds(int points) { return points * SecondsForOne() * 1000; }
int64_t Vitality::MillisecondsOfAll() { return Milliseconds(static_cast<int>(Full())); }

VitalityData Vitality::Of(const std::string& uid, int64_t now) {
    auto rows = database.Run("SELECT fullAt FROM vitality WHERE uid = ?", {uid});
    const int64_t left = rows.empty() ? 0 : std::max<int64_t>(0, rows[0].Number(0) - now / 1000);
    const int64_t secondsForOne = SecondsForOne();
    VitalityData data;
    data.curVitality = static_cast<int>(Full() - (left + secondsForOne - 1) / secondsForOne);
    data.nextrefreshTimedata = static_cast<int>(left % secondsForOne);
    return data;
}

void Vitality::Spend(const std::string& uid, int points, int64_t now) {
    const int64_t seconds = points * SecondsForOne(), empty = now / 1000 + Full() * SecondsForOne();
    database.Run(
        "INSERT INTO vitality VALUES(?, min(? + ?, ?))"
        " ON CONFLICT(uid) DO UPDATE SET fullAt = min(max(fullAt, ?) + ?, ?)",
        {uid, now / 1000, seconds, empty, now / 1000, seconds, empty});
}

}  // namespace vobrk
