#include "game/lockstep/Seeker.h"

#include "engine/base/Log.h"
#include "engine/base/LvRandom.h"
#include "engine/sim/paths/PathJob.h"
#include "game/lockstep/AstarFindNode.h"

namespace vobrk {

namespace {

std::vector<LvVector2> Search(const PathFindDataStruct& data, FP heuristicScaleFP) {
    std::vector<LvVector2> path;
    AstarFindNode* grids = AstarFindNode::Instance.Get();
    if (!grids || grids->Graphs().size() <= static_cast<size_t>(data.graphIndex)) return path;
    Contained("path search", [&] {
        path = PathJob::Search(grids->Graphs()[data.graphIndex], data, heuristicScaleFP, LvRandom::value);
    });
    return path;
}

// Below 1 the search tries more cells, and finds another way each time.
FP RandomScale(int atLeast) { return FP(LvRandom::RangeNormal(atLeast, 1001)) * FP::EN3; }

int GraphIndex(int graphMask) { return graphMask & 1 ? 0 : 1; }

}  // namespace

std::vector<LvVector2> Seeker::StartPathSync(LvVector2 start, LvVector2 end, int graphMask) {
    return Search({PathType::ABPath, start, end, GraphIndex(graphMask)}, 1);
}

std::vector<LvVector2> Seeker::StartABRandomPath(LvVector2 start, LvVector2 end, int graphMask) {
    return Search({PathType::ABRandomPath, start, end, GraphIndex(graphMask)}, RandomScale(200));
}

std::vector<LvVector2> Seeker::StartRandomPath(LvVector2 start, LvVector2 end, int graphMask) {
    return Search({PathType::RandomPath, start, end, GraphIndex(graphMask)}, RandomScale(500));
}

std::vector<LvVector2> Seeker::FleePathSync(LvVector2 start, LvVector2 end, int searchLength, int graphMask) {
    return Search({PathType::FleePath, start, end, GraphIndex(graphMask), 0, searchLength}, RandomScale(800));
}

}  // namespace vobrk
