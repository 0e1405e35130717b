#pragma once
#include "engine/base/Routine.h"

namespace vobrk {

class GuideNotification;

// How the legend ends: a horde without end, one spell, and what has become of the world. Then the town.
Routine LastMove(GuideNotification& guide);

}  // namespace vobrk
