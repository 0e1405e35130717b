#pragma once
#include <cmath>
#include <string>

#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"

namespace vobrk {

// Logs what players claim in the week's activity, and how many hours before its end.
inline void LogOfWeek(int logEvent, int taken, const std::vector<std::string>& more = {}) {
    const UserDataManager& user = *UserDataManager::Instance();
    const auto left =
        static_cast<float>(user.weeklyActivityData.endTime - user.activityTime.CurrentUnixTime());
    std::vector<std::string> values{"0", std::to_string(taken), std::to_string(std::lrint(left / 3600))};
    values.insert(values.end(), more.begin(), more.end());
    LogManager::LogEventToServer(logEvent, values);
}

}  // namespace vobrk
