#pragma once
#include "game/panels/kit/GiftPack.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// Packs of crystals in six sizes.
class CrystalSubPanel : public BaseSubPanel {
public:
    struct Item : Elements {
        EL(Label, titleText);
        EL(Image, iconImage);
        EL(Label, numText);
        EL(Label, extraText);
        Group<PackButton> buyBtn{*this, "buyBtn"};
    };
    Rows<Item> item{*this, "item"};

protected:
    void OnShow() override;

private:
    void ShowOffers();
};

}  // namespace vobrk
