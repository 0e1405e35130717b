#pragma once

namespace vobrk {

class BaseUIPanel;

// For what nobody has asked for, as it is shown: whoever is busy with something else presses on before they
// see it. What comes up beneath the finger that has called for it only waits out a double tap.
inline constexpr float secondsToSee = 0.7f, secondsOfDoubleTap = 0.3f;
void HearOnlyLater(BaseUIPanel& panel, float seconds = secondsToSee);

}  // namespace vobrk
