#pragma once

namespace vobrk {

// The battle's time in seconds, which also moves on between ticks. Use it for everything on the screen that
// moves, fills up or runs out. The battle's own time would make that jerk, 20 times a second.
double ShownTime();
double SinceTick();  // seconds since the last tick, at most until the next one is due

}  // namespace vobrk
