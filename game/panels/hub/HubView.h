#pragma once
#include <vector>

#include "game/ui/SubPanel.h"

namespace vobrk {

// Base of a page of the activity hub that has several entries, or chooses itself which balances the hub
// shows. Other pages are plain BaseSubPanels.
class HubView : public BaseSubPanel {
public:
    // Called after OnShow, each time an entry of the page is chosen. Gets an exchange's key of TaskConfig, or
    // the page's number.
    virtual void ShowActivity(int) {}

protected:
    // In HuntingActivityNotification.cpp.
    static void ShowMoney(const std::vector<int>& types);  // up to three, in the hub's bar
};

}  // namespace vobrk
