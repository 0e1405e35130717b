#pragma once
#include "engine/ui/Elements.h"

namespace vobrk {

struct PlayerTitleConfigRow;

// A band of light that runs over a title's badge from time to time, as the title's row says. Its parent must
// clip it.
class SweepLight : public Image {
public:
    void Show(const PlayerTitleConfigRow& title);

private:
    void Update() override;

    float pause = 0, run = 0;  // seconds; `run` 0: no light
};

// A title on its badge, in its own colours.
void ShowTitle(Widget& badge, Label& words, SweepLight& light, const PlayerTitleConfigRow& title);

}  // namespace vobrk
