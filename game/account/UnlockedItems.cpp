#include "game/account/UnlockedItems.h"

#include "engine/base/Text.h"
#include "game/config/UnlockItem.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

void UIUtils::ShowUnlockedItems(const std::vector<int>& items) {
    S2C_OpenTreasure treasure;
    treasure.rtCode = ApiMessage::Success;
    treasure.isDontPlayOpenTreasureAnimation = true;
    for (int item : items) {
        if (UnlockItem{item} == UnlockItem::DollMachine) continue;  // nothing is there to be seen
        treasure.itemData.emplace_back().openTreasureItemId = Text("UnlockItem{0}", item);
    }
    if (!treasure.itemData.empty()) UIPanelManager::ShowPanel("OpenTreasureNotification", treasure);
}

}  // namespace vobrk
