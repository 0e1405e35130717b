#pragma once
#include <functional>
#include <vector>

#include "engine/sim/paths/GridGraph.h"

namespace vobrk {

enum class PathType { None, ABPath, ABRandomPath, RandomPath, FleePath };

// One search as it was asked for.
struct PathFindDataStruct {
    PathType pathType = PathType::None;
    LvVector2 startPos, endPos;
    int graphIndex = 0;
    uint32_t seek = 0;     // seed of the search's own random numbers
    int searchLength = 0;  // thousandths of the way to flee
    int modifier = 0;
};

// Answers the simulation's path requests. Those of one tick are searched together after
// it, on as many threads as there are, and answered before the next one, in the order of
// asking; with isSync, or while IsAsyncUpdate is off, the answer comes inside the call.
class JobPathFindManager {
public:
    static constexpr int FunnelModifier = 1;  // asks for a path pulled tight

    // Gets the points from start to end; none when there is no path.
    using CallBack = std::function<void(const std::vector<LvVector2>&)>;

    // Grid 0 is the ordinary one, grid 1, where there is one, that of large enemies. Both stay where they
    // are until Destroy, which drops what was not answered yet.
    static void Init(std::vector<const GridGraph*> graphs);
    static void Destroy();

    // Searches see a change of the grids from here on; those of the last tick still find their old way.
    static void UpdateGridGraph();

    // Mask 1 searches the ordinary grid, 2 the other one.
    static void StartPath(LvVector2 start, LvVector2 end, int graphMask, bool isSync, CallBack callBack,
                          int modifier);
    // Random paths: by varying ways to `end`, to some place about as far away as `end`, and away from `end`.
    static void StartABRandomPath(LvVector2 start, LvVector2 end, int graphMask, bool isSync,
                                  CallBack callBack, int modifier);
    static void StartRandomPath(LvVector2 start, LvVector2 end, int graphMask, bool isSync, CallBack callBack,
                                int modifier);
    static void FleePath(LvVector2 start, LvVector2 end, int searchLength, int graphMask, bool isSync,
                         CallBack callBack, int modifier);

    static void RunJob();       // after each tick: searches what was asked in it
    static void RunAfterJob();  // before each tick: answers
    static bool IsComplete();

private:
    static void PathFind(PathType pathType, LvVector2 start, LvVector2 end, int graphMask, bool isSync,
                         CallBack callBack, int searchLength, int modifier);
};

}  // namespace vobrk
