#pragma once
#include "engine/ui/Elements.h"
#include "engine/ui/Slider.h"
#include "game/hud/BuffStacks.h"

namespace vobrk {

// The buffs over an entity: bars that run out, and icons of special states.
class StateGrid : public Elements {
public:
    void OnBuffSkillUIInit(const BuffStacks::Buff& data);
    void OnSpecialBuffSkillUIInit(const BuffStacks::Buff& data);
    void Update();
    void Clear();

private:
    struct StateSlider : Elements {
        EL(Slider, timeBar);
        EL(Image, iconImage);
        EL(Label, numText);  // how many share it
    };
    struct SpecialState : Elements {
        EL(Image, iconImage);
    };
    Rows<StateSlider> stateBar{*this, "stateBar"};
    Rows<SpecialState> specialState{*this, "specialState"};

    void ShowBars();
    void ShowSpecialStates();

    BuffStacks bars, specialStates;
};

}  // namespace vobrk
