#pragma once
#include "engine/ui/Elements.h"
#include "engine/ui/Slider.h"
#include "game/hud/results/RunWay.h"

namespace vobrk {

// The way of a run as a bar, which fills as far as the run came. Without a way there is none.
class RunBar : public Elements {
public:
    void Show(const RunWay& shown, bool isLost, Widget& levelText);

private:
    struct Mark : Elements {
        EL(Image, point);
        EL(Image, head);
        EL(Label, text);
    };
    EL(Slider, progress);
    Rows<Mark> mark{*this, "mark"};
    EL(Image, failImg);

    void PutAt(Widget& widget, int level) const;
    void OnLevelChangeShow();

    RunWay way;
};

}  // namespace vobrk
