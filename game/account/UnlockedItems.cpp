#include "game/account/UnlockedItems.h"

#include "game/account/UserDataManager.h"
#include "game/config/tables/Modes.h"
#include "game/core/TextUtils.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

bool IsUnlocked(UnlockItem item) { return UserDataManager::Instance()->unlockItemSet.contains(item); }

void TellWhyLocked(UnlockItem item) { UIPanelManager::ShowToast(Utils::GetWhyUnlockItemLockStr(item)); }

std::string Utils::GetWhyUnlockItemLockStr(UnlockItem item) {
    const UnlockItemConfigRow& row = UnlockItemConfig::Instance->rowList()[static_cast<size_t>(item)];
    if (!row.NOKIntroduce_TxLocalize.empty()) return row.Translate(row.NOKIntroduce_TxLocalize);
    return GetTranslationSafely("未解锁") + row.Translate(row.Name_TxLocalize);
}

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
