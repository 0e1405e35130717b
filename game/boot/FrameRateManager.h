#pragma once
#include "engine/world/Component.h"

namespace vobrk {

// Chooses how many frames a second the game shows, to fit the display.
class FrameRateManager : public Component {
public:
    // A steady rate near 60: one that divides the display's. At 90 Hz only a strong device shows them all.
    static int CalculateOptimalFrameRate(float refreshRate, int memoryMegabytes);

protected:
    void Start() override;
};

}  // namespace vobrk
