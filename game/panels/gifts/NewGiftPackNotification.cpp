/*
 * Puts four sub-panels behind one row of tabs and can open at a given page, tab and pack. Awake
 * lists the pages in the order of the Page enum, which callers count on when they pass a page
 * number.
 */
#include "game/panels/gifts/NewGiftPackNotification.h"

#include "game/ui/PanelClass.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {
const auto registered = PanelClass<NewGiftPackNotification>().Sample(1, 0, 0);
}

void NewGiftPackNotification::Awake() {
    BaseUIPanel::Awake();
    pages.Set({{"^^RecommendSubPanel.prefab", "为你推荐", "Gifts_Recommended"},
               {"^^BenefitSubPanel.prefab", "礼包", "LobbyUI_GiftPack"},
               {"^^ExplicitSubPanel.prefab", "装扮"},
               {"^^MonthCardNotification.prefab", "月卡", "LobbyUI_MonthCard"}});
}

void NewGiftPackNotification::OnShow() {
    BaseUIPanel::OnShow();
    UIPanelManager::HidePanel("HuntingActivityNotification");
}

void NewGiftPackNotification::ShowWithParams(int page, int second, int third) {
    Show();
    pages.Open(page);
    // Comes after Open, so that the tab is chosen on the page just opened.
    if (auto* shown = pages.Get<BaseSubPanel>(page)) shown->OpenTab(second, third);
}

}  // namespace vobrk
