#pragma once
#include "engine/ui/ScrollRect.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// Shows long texts to developers.
class LabelNotification : public BaseUIPanel {
public:
    EL(Label, titleText);
    EL(ScrollRect, scrollRect);
    EL(Label, messageText);
    EL(Button, closeBtn);

    void ShowWithParams(const std::string& title, const std::string& message);
};

}  // namespace vobrk
