#pragma once
#include "game/ui/UIPanelManager.h"

namespace vobrk {

// A button that only opens a panel.
template <class... Args>
void Opens(Widget& button, const std::string& panel, bool isWanted, Args... args) {
    button.SetActive(isWanted);
    button.SetClick([=] { UIPanelManager::ShowPanel(panel, args...); });
}

}  // namespace vobrk
