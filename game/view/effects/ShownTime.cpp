#include "game/view/effects/ShownTime.h"

#include <algorithm>
#include <utility>

#include "engine/base/FP.h"
#include "engine/world/World.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

// Never further than the next tick will be, which may come late or not at all.
double ShownTime() {
    static double shown = 0;
    static int64_t frame = -1;
    const FrameTime& now = World::Time();
    const double tick = LockvaneManager::Time().AsDouble(), length = LockvaneManager::DeltaTime().AsDouble();
    const double passed = std::exchange(frame, now.frame) != now.frame ? now.delta : 0;
    return shown = std::clamp(shown + passed, tick, tick + length);
}

}  // namespace vobrk
