#pragma once
#include "game/account/UnlockedItems.h"
#include "game/config/UnlockItem.h"
#include "game/ui/Opens.h"

namespace vobrk {

// What the buttons of the town's menu have in common.
namespace LobbyWays {

// To a page of the activity hub, while that can be opened.
void OpensHub(Widget& button, int page, bool isWanted = true);

// One that is shown before it leads anywhere.
void OpensOrTellsWhyNot(Widget& button, const std::string& panel, UnlockItem item);

}  // namespace LobbyWays

}  // namespace vobrk
