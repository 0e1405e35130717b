#pragma once
#include <vector>

#include "engine/sim/paths/JobPathFindManager.h"
#include "engine/world/Component.h"

namespace vobrk {

// Searches a path at once, over the grids as they are now. The points are the centres
// of the cells from start to end, not smoothed; none when there is no way. Random
// numbers come from the simulation's own stream. Mask 1 allows the ordinary grid, 2
// that of large enemies.
class Seeker : public Component {
public:
    std::vector<LvVector2> StartPathSync(LvVector2 start, LvVector2 end, int graphMask);
    std::vector<LvVector2> StartABRandomPath(LvVector2 start, LvVector2 end, int graphMask);
    std::vector<LvVector2> StartRandomPath(LvVector2 start, LvVector2 end, int graphMask);
    std::vector<LvVector2> FleePathSync(LvVector2 start, LvVector2 end, int searchLength, int graphMask);
};

// The one that the move tasks of a scene share.
class NormalGraphSeek : public Seeker {};

}  // namespace vobrk
