#pragma once
#include "game/panels/gifts/AccountPacks.h"
#include "game/panels/kit/Countdown.h"
#include "game/panels/kit/PackButton.h"
#include "game/panels/kit/RewardRow.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// A single pack that is offered for some days, with a picture and some words.
class RecommendSingleGiftNotification : public BaseUIPanel {
public:
    EL(Image, bGImg);
    EL(Label, titleText);
    EL(Label, introduceText);
    RewardRow goodsItem{*this, "goodsItem"};
    EL(Label, discountText);
    EL(Countdown, timeLimitText);
    EL(Label, buyLimitText);
    Group<PackButton> buyBtn{*this, "buyBtn"};
    EL(Button, leftBtn);
    EL(Button, rightBtn);
    EL(Button, closeBtn);

    void Show() override;  // only if there is such an offer

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override;

private:
    void UpdateView();
    void Turn(int by);

    int offer = 0;  // a key of GiftPackRecommendConfig
};

}  // namespace vobrk
