#pragma once

namespace vobrk {

class BaseUIPanel;

// Makes a panel ignore presses for a moment after it is shown. If it opens by itself, a player who is busy
// with something else would press its buttons before noticing it. If the player opened it, it only has to
// ignore the second press of a double tap.
inline constexpr float secondsToSee = 0.7f, secondsOfDoubleTap = 0.3f;
void HearOnlyLater(BaseUIPanel& panel, float seconds = secondsToSee);

}  // namespace vobrk
