#pragma once
#include <vector>

#include "game/ui/SubPanel.h"

namespace vobrk {

// A page of the activity hub that shows one of several things, or balances that only it knows. Others are
// plain BaseSubPanels.
class HubView : public BaseSubPanel {
public:
    // Comes after OnShow, each time its entry is chosen: an exchange's key of TaskConfig, or the page's
    // number.
    virtual void ShowActivity(int) {}

protected:
    // In HuntingActivityNotification.cpp.
    static void ShowMoney(const std::vector<int>& types);  // up to three, in the hub's bar
};

}  // namespace vobrk
