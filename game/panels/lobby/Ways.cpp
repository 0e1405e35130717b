#include "game/panels/lobby/Ways.h"

#include <algorithm>
#include <limits>

#include "game/account/Entry.h"
#include "game/account/UnlockedItems.h"
#include "game/account/UserDataManager.h"
#include "game/config/Exchanges.h"
#include "game/config/HubPages.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/Tasks.h"
#include "game/config/tables/WeeklyGames.h"
#include "game/panels/hub/HubEntries.h"

namespace vobrk {

void LobbyWays::OpensHub(Widget& button, int page, bool isWanted) {
    Opens(button, "HuntingActivityNotification", isWanted && HubEntry{page, ""}.IsOpen(), page, 0);
}

// The exchange for high ranks counts as the newest.
const TaskConfigRow* LobbyWays::OpensNewestExchange(Widget& button) {
    const std::vector<HubEntry> entries = HubEntry::In(HubEntry::Activities);
    const auto newness = [](const HubEntry& entry) {
        if (entry.page != HubPages::Exchange || !entry.IsOpen()) return 0;
        return entry.exchange == Exchanges::ofHighRanks ? std::numeric_limits<int>::max() : entry.exchange;
    };
    const auto newest = std::ranges::max_element(entries, {}, newness);
    const auto* row = newest != entries.end() && newness(*newest) > 0
                          ? TaskConfig::Instance->TryGet(newest->exchange)
                          : nullptr;
    const bool isWeekly =
        !row && WeeklyActivityConfig::Instance->TryGet(User().weeklyActivityData.weeklyActivityID);
    Opens(button, "HuntingActivityNotification", IsUnlocked(UnlockItem::NewHunter),
          isWeekly ? HubPages::WeeklyGames : HubPages::Exchange,
          row ? static_cast<int>(newest - entries.begin()) : 0);
    return row;
}

void LobbyWays::OpensOrTellsWhyNot(Widget& button, const std::string& panel, UnlockItem item) {
    Opens(button, panel, true);
    if (!IsUnlocked(item)) button.SetClick([item] { TellWhyLocked(item); });
}

}  // namespace vobrk
