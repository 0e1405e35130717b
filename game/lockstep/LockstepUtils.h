#pragma once
#include <functional>
#include <vector>

#include "game/core/ITargetHolder.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/LvCollider2D.h"

namespace vobrk::Utils {

int TicksToMillisecond(int ticks);  // rounded up

// Of the living entities among the hits of a cast that may be targeted, the one farthest to the left or
// nearest to a point; of equal ones the earlier hit. None without any.
ITargetHolder* FindMinXHolder(const std::vector<FastPhysicsItem*>& items);
ITargetHolder* FindNearestHolder(const std::vector<FastPhysicsItem*>& items, LvVector2 pos);

// The n nearest of all hits that the filter lets through, nearest first.
std::vector<FastPhysicsItem*> FindNearestN(const std::vector<FastPhysicsItem*>& items, LvVector2 pos, int n,
                                           const std::function<bool(FastPhysicsItem*)>& otherFilter = {});

// From which side a hit meets a collider, in degrees. For the view: it goes by what is shown.
float CalculateHitPointDirection(const SceneObject* hitTra, const LvCollider2D* beHitCol,
                                 float offset = 0.3f);

}  // namespace vobrk::Utils
