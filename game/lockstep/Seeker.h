#pragma once
#include <vector>

#include "engine/sim/paths/JobPathFindManager.h"
#include "engine/world/Component.h"

namespace vobrk {

// Searches a path at once, on the present grids. The points are the centres of all cells from start to end;
// there are none if no way leads there. Random numbers come from the simulation. Mask 1 allows the ordinary
// grid, 2 the one for large enemies.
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
