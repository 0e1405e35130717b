#include "game/hud/guide/LevelUp.h"

#include "game/account/UnlockedItems.h"
#include "game/account/money/Rewards.h"
#include "game/config/tables/PlayerLevels.h"
#include "game/hud/guide/GuideNotification.h"

namespace vobrk {

Routine LevelUpHunterCorouine(GuideNotification&, S2C_LevelUpHunter reply) {
    UIPanelManager::HidePanel("PromotionNotification");
    if (const auto* row = NewHunterConfig::Instance->TryGet(reply.curHunterLevel))
        UIUtils::ShowUnlockedItems(row->UnlockItemConfig);
    UIUtils::NewOpenBox(reply.openBoxData);
    UIUtils::MergeAndCallNewOpenBox();
    co_return;
}

}  // namespace vobrk
