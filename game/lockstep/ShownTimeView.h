#pragma once

namespace vobrk {

// The battle's time in seconds, as it passes between its ticks too: for all that moves, fills up or runs out
// before the player's eyes. With the battle's own time that would jerk, 20 times a second.
double ShownTime();
double SinceTick();  // how much of it has passed since the last one, at most until the next is due

}  // namespace vobrk
