#pragma once
#include "engine/ui/SelectScroll.h"
#include "game/panels/kit/PackButton.h"
#include "game/panels/kit/RewardRow.h"
#include "game/panels/passes/CardPosterUI.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// Sells the manual's second track, for cards of one type, and its extra levels.
class MagicBoxManualBuyNotification : public BaseUIPanel {
public:
    EL(SelectScroll, selectScroll);
    EL(Button, maskBtn);  // over the list, once the type can't be changed
    Group<CardTypeStars> stars{*this, "stars"};
    RewardRow goldItem{*this, "goldItem"}, diamondItem{*this, "diamondItem"};
    Group<PackButton> goldBuyBtn{*this, "goldBuyBtn"}, diamondBuyBtn{*this, "diamondBuyBtn"};
    EL(Label, goldUnlockedText);
    EL(Label, diamondUnlockedText);

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { Begin(); }  // the request with the type may be lost

private:
    void Begin();
    void ShowTypes();
    void ShowOffers();
    void Select(int type);

    int turnedTo = 0;  // a key of NewCardTypeConfig
    bool isTurning = false;
};

}  // namespace vobrk
