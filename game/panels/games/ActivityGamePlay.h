#pragma once
#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/account/money/HeldRewards.h"
#include "game/config/tables/WeeklyGames.h"
#include "game/protocol/messages/WeeklyActivityMessages.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// A small game on the week's page. The account already has the prizes when the game's animation starts. The
// animation ends with HeldRewards::Release, which shows them. If the page is closed earlier, they are shown
// at once.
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
