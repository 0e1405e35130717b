#pragma once
#include <algorithm>

#include "engine/base/FP.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

// The seconds until this time of the simulation, rounded up; 0 if it is over. No time passes while a run is
// halted.
inline int SecondsLeft(FP end) { return std::max(0, FP::Ceiling(end - LockvaneManager::Time()).AsInt()); }

}  // namespace vobrk
