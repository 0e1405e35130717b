#pragma once
#include <vector>

#include "engine/base/AABB.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

// Boxes that were given away in this tick. Later searches in the same tick avoid them.
class BoxesOfTick {
public:
    std::vector<AABB>& Boxes() {
        if (tick != LockvaneManager::Ticks()) boxes.clear();
        tick = LockvaneManager::Ticks();
        return boxes;
    }

private:
    int32_t tick = -1;
    std::vector<AABB> boxes;
};

}  // namespace vobrk
