#pragma once
#include "engine/ui/SelectScroll.h"
#include "game/panels/kit/PackButton.h"
#include "game/panels/kit/RewardRow.h"
#include "game/panels/passes/CardPosterUI.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// Buys the manual's second track, with cards of one kind, and the levels beyond it.
class MagicBoxManualBuyNotification : public BaseUIPanel {
public:
    EL(SelectScroll, selectScroll);
    EL(Button, maskBtn);  // over it, once the kind is settled
    Group<CardTypeStars> stars{*this, "stars"};
    RewardRow goldItem{*this, "goldItem"}, diamondItem{*this, "diamondItem"};
    Group<PackButton> goldBuyBtn{*this, "goldBuyBtn"}, diamondBuyBtn{*this, "diamondBuyBtn"};
    EL(Label, goldUnlockedText);
    EL(Label, diamondUnlockedText);

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { Begin(); }  // the choice may be lost

private:
    void Begin();
    void ShowTypes();
    void ShowOffers();
    void Select(int type);

    int turnedTo = 0;  // a key of NewCardTypeConfig
    bool isTurning = false;
};

}  // namespace vobrk
