#pragma once
#include <functional>
#include <vector>

#include "game/core/ITargetHolder.h"
#include "game/lockstep/FastPhysicsItem.h"

namespace vobrk::Utils {

int TicksToMillisecond(int ticks);  // rounded up

// Both search the hits of a cast for living entities that can be targeted. They return the one farthest to
// the left, or nearest to a point, and null if there is none. If two are equal, the first hit counts.
ITargetHolder* FindMinXHolder(const std::vector<FastPhysicsItem*>& items);
ITargetHolder* FindNearestHolder(const std::vector<FastPhysicsItem*>& items, LvVector2 pos);

// The `n` nearest hits that the filter accepts, the nearest one first.
std::vector<FastPhysicsItem*> FindNearestN(const std::vector<FastPhysicsItem*>& items, LvVector2 pos, int n,
                                           const std::function<bool(FastPhysicsItem*)>& otherFilter = {});

}  // namespace vobrk::Utils
