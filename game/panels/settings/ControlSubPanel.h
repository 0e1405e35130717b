#pragma once
#include <functional>

#include "engine/ui/Slider.h"
#include "game/ui/SubPanel.h"
#include "game/ui/Tabs.h"

namespace vobrk {

// The settings of the controls on the screen.
class ControlSubPanel : public BaseSubPanel {
public:
    Numbered<Button> joystickTypeBtn{*this, "Btn", 3};
    EL(Box, joystickSliderObj);  // the row of the next two
    EL(Slider, joystickSlider);
    EL(Button, joystickTipsBtn);
    EL(Slider, controlBtnSlider);
    EL(Button, controlBtnTipsBtn);
    EL(Button, customButtonBtn);
    EL(Button, stuckDetachButton);

    // Asks the run to free a character that is stuck. The run's input sets it.
    static inline std::function<void()> detachStuck;

protected:
    void Awake() override;
    void OnShow() override;

private:
    void UpdateJoystickType();
    void OnStuckDetachButtonClick();

    Tabs joystickTypes;
};

}  // namespace vobrk
