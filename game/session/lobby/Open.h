#pragma once
#include <string>

#include "game/ui/PanelClass.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

// Opens a panel of the town. One whose time hasn't come yet says nothing.
template <class... Args>
void Open(const std::string& panel, const Args&... args) {
    if (PanelInfo::All().contains(panel)) UIPanelManager::ShowPanel(panel, args...);
}

}  // namespace vobrk
