#pragma once
#include "game/core/TextUtils.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

// Shows a text of content/texts for a moment: Toast("体力不足，需要{0}点体力", 3).
template <class... Args>
void Toast(std::string_view term, const Args&... args) {
    if constexpr (sizeof...(Args) == 0) {
        UIPanelManager::ShowToast(Utils::GetTranslationSafely(term));
    } else {
        UIPanelManager::ShowToast(Utils::FormatTerm(term, args...));
    }
}

}  // namespace vobrk
