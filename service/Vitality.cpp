#include "service/Vitality.h"

#include <algorithm>

namespace vobrk {

namespace {

constexpr int64_t full = 60, secondsForOne = 300;  // as the client counts too, from its own settings

}  // namespace

// What is kept is when it will be full again: everything else follows from the time.
Vitality::Vitality(Database& database) : database(database) {
    database.Prepare([this] {
        this->database.Run("CREATE TABLE IF NOT EXISTS vitality(uid TEXT PRIMARY KEY, fullAt INTEGER)");
    });
}

VitalityData Vitality::Of(const std::string& uid, int64_t now) {
    auto rows = database.Run("SELECT fullAt FROM vitality WHERE uid = ?", {uid});
    const int64_t left = rows.empty() ? 0 : std::max<int64_t>(0, rows[0].Number(0) - now / 1000);
    VitalityData data;
    data.curVitality = static_cast<int>(full - (left + secondsForOne - 1) / secondsForOne);
    data.nextrefreshTimedata = static_cast<int>(left % secondsForOne);
    return data;
}

// Who has too little had more when the run began: their next points are owed.
void Vitality::Spend(const std::string& uid, int points, int64_t now) {
    database.Run(
        "INSERT INTO vitality VALUES(?, ? + ?) ON CONFLICT(uid) DO UPDATE SET fullAt = max(fullAt, ?) + ?",
        {uid, now / 1000, points * secondsForOne, now / 1000, points * secondsForOne});
}

}  // namespace vobrk
