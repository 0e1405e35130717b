#include "game/panels/lobby/Ways.h"

#include "game/account/Entry.h"
#include "game/account/UnlockedItems.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/Modes.h"
#include "game/panels/hub/HubEntries.h"

namespace vobrk {

void LobbyWays::OpensHub(Widget& button, int page, bool isWanted) {
    Opens(button, "HuntingActivityNotification", isWanted && HubEntry{page, ""}.IsOpen(), page, 0);
}

void LobbyWays::OpensOrTellsWhyNot(Widget& button, const std::string& panel, UnlockItem item) {
    Opens(button, panel, true);
    if (!IsUnlocked(item)) button.SetClick([item] { TellWhyLocked(item); });
}

}  // namespace vobrk
