#pragma once
#include "game/panels/kit/PackButton.h"
#include "game/panels/kit/RewardRow.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// Sells the second track of the pass for players who come back, and shows everything on it.
class PlayerReturnBuyInformationPanel : public BaseUIPanel {
public:
    struct SpecialItem : Elements {
        Group<UIGoodsItem> icon{*this, "icon"};
        EL(Label, text);
    };
    Rows<SpecialItem> specialItem{*this, "specialItem"};
    Group<PackButton> specialBuyBtn{*this, "specialBuyBtn"};

protected:
    void Awake() override;
    void OnShow() override;
};

}  // namespace vobrk
