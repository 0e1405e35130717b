#pragma once
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// A letter that welcomes players who come back. A touch opens it, and a button leads to their gifts.
class PlayerReturnWelcomPanel : public BaseUIPanel {
public:
    EL(Button, envolope);
    EL(Box, Bg);
    EL(Image, playerLevelImage);
    EL(Label, playerLevelText);
    EL(Label, nickName);
    EL(Label, statement);
    EL(Button, enterBtn);

protected:
    void Awake() override;
    void OnShow() override;

private:
    void OnEnvolopeClick();
    void UpdateBGAllMsg();
};

}  // namespace vobrk
