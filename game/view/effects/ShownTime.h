#pragma once

namespace vobrk {

// The battle's time in seconds, as it passes between its ticks too: for all that fills up or runs out before
// the player's eyes. With the battle's own time that would jerk, 20 times a second.
double ShownTime();

}  // namespace vobrk
