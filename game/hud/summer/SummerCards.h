#pragma once
#include "game/hud/summer/FadingPage.h"

namespace vobrk {

// One card of five, for a potion of chance on the summer event's map.
class SummerCards : public FadingPage {
protected:
    void Awake() override;
    void OnShow() override;

private:
    struct CardTypeItem : Elements {
        EL(Button, btn);
        EL(Image, selectImage);
        EL(Image, typeIcon);
        EL(Label, typeText);
        EL(Label, descText);
    };
    Rows<CardTypeItem> cardTypeItem{*this, "cardTypeItem"};
    EL(Button, chooseBtn);

    void Choose(int index);

    int cardChooseIndex = -1;  // none
};

}  // namespace vobrk
