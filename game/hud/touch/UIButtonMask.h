#pragma once
#include <functional>

#include "engine/ui/Elements.h"

namespace vobrk {

// Lies over a skill's button until the skill can be used again.
class UIButtonMask : public Component, public Elements {
public:
    struct Time {
        float remaining = 0, total = 0;  // seconds
    };
    std::function<Time()> getMaskSkillTime;
    std::function<float()>
        getComboMaskFillAmount;  // the share that is left of the time for the combo's next skill

protected:
    void Awake() override;

private:
    void Update() override;
    void Flash();

    EL(Image, Mask);
    EL(Label, Cooling);
    EL(Image, ComboMask);
    EL(Image, PressImage);
    bool isCooling = false;
};

}  // namespace vobrk
