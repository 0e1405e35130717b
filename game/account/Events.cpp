#include "game/account/Events.h"

#include "game/account/UserDataManager.h"
#include "game/config/Modes.h"

namespace vobrk {

// The countdown counts, too: a player who begins now gets into the run only after it.
bool IsEventOver(int gameType) {
    constexpr int64_t countdown = 5;
    const std::string event = InfoOf(gameType).event;
    if (event.empty()) return false;
    const auto end = eventEnds->find(event);
    const int64_t now = UserDataManager::Instance()->activityTime.CurrentUnixTime();
    return end == eventEnds->end() || end->second <= now + countdown;
}

}  // namespace vobrk
