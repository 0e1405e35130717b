#pragma once
#include "engine/ui/ScrollRect.h"
#include "game/panels/gifts/AccountPacks.h"
#include "game/panels/kit/Countdown.h"
#include "game/panels/kit/PackButton.h"
#include "game/panels/kit/RewardRow.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// Offers of several packs that run for some days, with a page for each offer. The packs can only be taken one
// after another.
class RecommendGiftNotification : public BaseUIPanel {
public:
    struct GiftpackItem : Elements {
        EL(Image, bGImg);
        EL(Label, nameText);
        RewardRow goodsItem{*this, "goodsItem"};
        EL(Button, getBtn);  // for a free pack
        EL(Image, redDotImg);
        Group<PackButton> buyBtn{*this, "buyBtn"};
        EL(Button, lockImg);
        EL(Image, linkIcon);  // the chain to the next pack
    };
    struct Dot : Elements {
        EL(Image, lit);
    };
    EL(Image, bGImg);
    EL(Label, titleText);
    EL(Countdown, remainTimeTxt);
    EL(Button, leftBtn);
    EL(Image, leftRedDotImg);
    EL(Button, rightBtn);
    EL(Image, rightRedDotImg);
    Rows<Dot> pagePoint{*this, "pagePoint"};
    EL(ScrollRect, scrollView);
    Rows<GiftpackItem> giftSlotItem{*this, "giftSlotItem"};
    EL(Button, closeBtn);

    void Show() override;  // only if there is such an offer

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override;

private:
    void OnRecommendGift();
    void ShowPage(int newPage);
    void ShowPack(GiftpackItem& slot, const AccountPacks::Offer& offer, int place);
    void Report(int offer, int place) const;

    int page = 0;
    Awaited claim;
};

}  // namespace vobrk
