#pragma once
#include "game/panels/gifts/AccountPacks.h"
#include "game/panels/kit/GiftPack.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// A chain of packs that is offered for some days. Each pack opens the next one, and has a free gift beside
// it.
class NewChainGiftPackNotification : public BaseUIPanel {
public:
    struct GiftItem : GiftPack {
        EL(Button, lockImage);
        EL(Button, getFreeRewardBtn);
    };
    EL(Image, bGImg);
    EL(Label, titleText);
    EL(Countdown, lessTimeTxt);
    Rows<GiftItem> giftItem{*this, "giftItem"};
    EL(Button, closeBtn);

    void Show() override;  // only if there is such an offer

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { OnShow(); }  // the answer to a purchase may be lost

private:
    void UpdateView();
    void ShowGift(GiftItem& card, const AccountPacks::Offer& offer, const S2C_GiftPackData& pack);

    Awaited claim;
};

}  // namespace vobrk
