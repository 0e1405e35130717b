#include "game/account/UnlockedItems.h"

#include "game/account/UserDataManager.h"
#include "game/config/tables/Modes.h"
#include "game/core/TextUtils.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

bool IsUnlocked(UnlockItem item) { return UserDataManager::Instance()->unlockItemSet.contains(item); }

void TellWhyLocked(UnlockItem item) {
    const std::string why = Utils::GetWhyUnlockItemLockStr(item);
    if (!why.empty()) UIPanelManager::ShowToast(why);
}

std::string Utils::GetWhyUnlockItemLockStr(UnlockItem item) {
    const auto* row = UnlockItemConfig::Instance->GetAt(static_cast<int>(item));
    if (!row) return "";  // newer content may have fewer
    if (!row->NOKIntroduce_TxLocalize.empty()) return row->Translate(row->NOKIntroduce_TxLocalize);
    return GetTranslationSafely("未解锁") + row->Translate(row->Name_TxLocalize);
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
