#pragma once
#include <functional>
#include <vector>

#include "engine/sim/paths/JobPathFindManager.h"

namespace vobrk {

// What runs on another thread for one request.
class PathJob {
public:
    // Empty when there is no path, and after an error, which is logged.
    static std::vector<LvVector2> Execute(const std::vector<GridGraphStruct>& gridGraphArray,
                                          const PathFindDataStruct& data);

    // The search alone, with random numbers from elsewhere. Throws.
    static std::vector<LvVector2> Search(const GridGraphStruct& grid, const PathFindDataStruct& data,
                                         FP heuristicScaleFP, const std::function<FP()>& draw);
};

}  // namespace vobrk
