#pragma once
#include "game/core/TextUtils.h"
#include "game/ui/dialogs/UINotificationUtil.h"

namespace vobrk {

// Asks first. The question is a term of content/texts, or a text that is ready.
inline void Confirm(std::string_view question, std::function<void()> onDone,
                    std::function<void()> onCancel = {}) {
    UINotificationUtil::ShowBaseConfirmNotification(Utils::GetTranslationSafely("提示"),
                                                    Utils::GetTranslationSafely(question), std::move(onDone),
                                                    std::move(onCancel));
}

}  // namespace vobrk
