#pragma once
#include "engine/ui/Slider.h"
#include "game/panels/kit/PackButton.h"
#include "game/panels/kit/RewardRow.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// Sells levels of the season's pass, and shows their rewards.
class NewWarTokenBuyLevelNotification : public BaseUIPanel {
public:
    EL(Label, topTxt);
    EL(Button, reduceBtn);
    EL(Slider, countSlider);
    EL(Button, addBtn);
    EL(Label, sliderTxt);
    RewardRow showItem{*this, "showItem"};
    Group<PackButton> buyBtn{*this, "buyBtn"};

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { Begin(); }

private:
    void Begin();  // starts with one level
    void ShowLevels();
};

}  // namespace vobrk
