#pragma once
#include "game/panels/kit/GiftPack.h"
#include "game/ui/BaseUIPanel.h"
#include "game/ui/Tabs.h"

namespace vobrk {

// Two packs for each of the hunter's first levels.
class NewGiftSubNotification : public BaseUIPanel {
public:
    struct Tab : Elements {
        EL(Label, nameText);
    };
    Rows<Tab> levelTab{*this, "levelTab"};
    Rows<GiftPack> pack{*this, "pack"};
    EL(Label, noneText);
    EL(Button, closeBtn);

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { ShowPacks(); }  // the answer to a purchase may be lost

private:
    void ShowPacks();

    Tabs tabs;
    int tab = 0;
};

}  // namespace vobrk
