#pragma once
#include "game/panels/kit/GiftPack.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// The page with the packs of the flip cards.
class CommonGiftPackNotification : public BaseSubPanel {
public:
    Rows<GiftPack> pack{*this, "pack"};
    EL(Label, noneText);

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { OnShow(); }  // the answer to a purchase may be lost

private:
    void ShowPacks();

    double toldAt = 0;
};

}  // namespace vobrk
