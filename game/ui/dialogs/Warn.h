#pragma once
#include "game/core/TextUtils.h"
#include "game/ui/dialogs/UINotificationUtil.h"

namespace vobrk {

// A dialog with a text of content/texts: Warn("代金券还差", 30).
template <class... Args>
void Warn(std::string_view term, const Args&... args) {
    std::string text;
    if constexpr (sizeof...(Args) == 0) {
        text = Utils::GetTranslationSafely(term);
    } else {
        text = Utils::FormatTerm(term, args...);
    }
    UINotificationUtil::ShowWarningNotification(Utils::GetTranslationSafely("提示"), text);
}

// What a return code of the server means.
inline void WarnOf(int returnCode) { Warn(Utils::GetApiMessageTranslation(returnCode)); }

}  // namespace vobrk
