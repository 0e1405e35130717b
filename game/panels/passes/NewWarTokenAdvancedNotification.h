#pragma once
#include "game/panels/kit/PackButton.h"
#include "game/panels/kit/RewardRow.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// Sells the second track of the season's pass, alone or with the extra rewards for masters.
class NewWarTokenAdvancedNotification : public BaseUIPanel {
public:
    RewardRow commonItem{*this, "commonItem"}, specialItem{*this, "specialItem"};
    Group<PackButton> specialBuyBtn{*this, "specialBuyBtn"}, masterBuyBtn{*this, "masterBuyBtn"};
    EL(Label, specialTxt);  // instead of its button, when there is nothing to buy
    EL(Label, masterTxt);

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { ShowOffers(); }

private:
    void ShowOffers();
};

}  // namespace vobrk
