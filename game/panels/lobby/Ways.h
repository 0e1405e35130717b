#pragma once
#include "game/account/UnlockedItems.h"
#include "game/config/UnlockItem.h"
#include "game/ui/Opens.h"

namespace vobrk {

struct TaskConfigRow;

// What several buttons of the town's menu do.
namespace LobbyWays {

// Lets the button open a page of the activity hub. While the page is closed, the button is hidden.
void OpensHub(Widget& button, int page, bool isWanted = true);

// Lets the button open the newest exchange, and returns its row. If no exchange is open, the button leads to
// the game of the week, and the result is null.
const TaskConfigRow* OpensNewestExchange(Widget& button);

// Always shows the button. Until the rank opens the panel, a press tells why it is locked.
void OpensOrTellsWhyNot(Widget& button, const std::string& panel, UnlockItem item);

}  // namespace LobbyWays

}  // namespace vobrk
