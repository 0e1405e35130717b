#pragma once
#include "engine/ui/Slider.h"
#include "game/ui/SubPanel.h"
#include "game/ui/Tabs.h"

namespace vobrk {

// The settings for what players see in a battle.
class GameSubPanel : public BaseSubPanel {
public:
    Numbered<Button> effectBtn{*this, "effectBtn", 3};  // how many effects at once
    EL(Button, effectTypeTipsBtn);
    Numbered<Button> showplayerBtn{*this, "showplayerBtn", 4};  // whose effects
    EL(Button, effectNumTipsBtn);
    EL(Box, selfEffectSliderObj);  // the rows of the next two
    EL(Slider, selfEffectSlider);
    EL(Box, othersEffectSliderObj);
    EL(Slider, othersEffectSlider);
    Numbered<Button> cardAutoActiveBtn{*this, "cardAutoActiveBtn", 3};
    Numbered<Button> screenEffectBtn{*this, "screenEffectBtn", 2};
    EL(Button, screenEffectTipsBtn);
    EL(Slider, buffAboveHeightSlider);
    EL(Button, buffAboveDisplayBtn);

protected:
    void Awake() override;
    void OnShow() override;

private:
    void ShowTransparencies();
    void OnBuffAboveDisplayBtnClick();
    void UpdateBuffAboveDisplayText();
    void SeeThrough(float alpha);

    Tabs effectNum, effectShow, cardAutoActive, screenEffect;
};

}  // namespace vobrk
