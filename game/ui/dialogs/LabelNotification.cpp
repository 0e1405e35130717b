#include "game/ui/dialogs/LabelNotification.h"

#include <algorithm>

#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {
const auto registered = PanelClass<LabelNotification>().Sample("标题", "内容");
}

void LabelNotification::ShowWithParams(const std::string& title, const std::string& message) {
    titleText->text = title;
    messageText->text = message;
    messageText->sizeDelta.y = std::max(scrollRect->Size().y, messageText->PreferredHeight());
    scrollRect->SetNormalizedPosition({0, 1});
    Show();
}

}  // namespace vobrk
