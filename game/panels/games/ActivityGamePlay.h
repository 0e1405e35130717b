#pragma once
#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/account/money/HeldRewards.h"
#include "game/config/tables/WeeklyGames.h"
#include "game/protocol/messages/WeeklyActivityMessages.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// A small game on the page of the week. The account owns what is won before anything moves; what moves ends
// with HeldRewards::Release, or with the page, which shows it at once.
class ActivityGamePlay : public BaseSubPanel {
protected:
    void OnShow() override {
        BaseSubPanel::OnShow();
        HeldRewards::Begin();
        Send(C2S_WeeklyGamePlay());
    }
    void OnHide() override {
        HeldRewards::End();
        BaseSubPanel::OnHide();
    }

    static int ActivityId() { return UserDataManager::Instance()->weeklyActivityData.weeklyActivityID; }
};

}  // namespace vobrk
