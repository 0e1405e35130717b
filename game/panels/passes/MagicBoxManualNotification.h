#pragma once
#include "game/panels/kit/Awaited.h"
#include "game/panels/kit/RewardTrack.h"
#include "game/panels/kit/TaskRow.h"
#include "game/ui/SubPanel.h"
#include "game/ui/Tabs.h"

namespace vobrk {

// The card box manual. Bounties raise its level, and each level has rewards. A page of the activity hub.
class MagicBoxManualNotification : public BaseSubPanel {
public:
    EL(Image, bookIcon);
    Group<RewardTrack> track{*this, "track"};
    EL(Button, upgradeBtn);
    EL(Button, guideCardBtn);  // opens the overview of card types
    EL(Button, rewardBtn);
    EL(Button, taskBtn);
    EL(Box, rewardObj);
    EL(Box, taskObj);
    Rows<TaskRow> taskItem{*this, "taskItem"};

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { ShowManual(); }  // a new day brings other tasks

private:
    void ShowManual();
    void ShowTasks();
    void ClaimAll();
    void ClaimTasks();

    Tabs tabs;
    Awaited claim, taskClaim;
};

// The same page as a separate panel.
class NewMagicBoxManualNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;

    SubPanel<MagicBoxManualNotification> page{*this, "page"};

protected:
    void OnShow() override;
};

}  // namespace vobrk
