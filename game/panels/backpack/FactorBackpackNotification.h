#pragma once
#include "game/panels/backpack/AstrolabeView.h"
#include "game/panels/backpack/BackpackView.h"
#include "game/panels/backpack/SmashEggView.h"

namespace vobrk {

// Everything about a player's factors: a tab for each view, and one that leads to their shop.
class FactorBackpackNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;

    struct FactorBtn : Elements {
        Element<Image> light{*this, "On"};
        EL(Image, effect);  // shown for a moment when it is chosen
    };

    EL(Box, notificattionbg);
    EL(Button, closeBtn);
    Numbered<FactorBtn> FactorBtnArray{*this, "btn", 4};
    SubPanel<BackpackView> backpackView{*this, "ChildView1"};
    SubPanel<AstrolabeView> astrolabeView{*this, "ChildView2"};
    SubPanel<SmashEggView> smashEggView{*this, "ChildView4"};

    void ShowWithParams(int pageIndex);
    void OnClickBtn(int index);
    void OnClickClose() { Hide(); }
    void Onshake();

protected:
    void Awake() override;
    void OnShow() override;

private:
    void OpenPanel(int index);
};

}  // namespace vobrk
