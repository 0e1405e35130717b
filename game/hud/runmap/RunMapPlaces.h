#pragma once
#include <vector>

#include "engine/base/Vector2.h"
#include "game/run/RunMap.h"

namespace vobrk {

// Where things lie on the drawn map, measured from its middle.
class RunMapPlaces {
public:
    RunMapPlaces(const RunMap& map, Vector2 size) : map(map), size(size) {}

    Vector2 Of(const RunMap::Node& node) const;

    // Footprints on the ways between the nodes. All ways between two layers meet in the middle.
    enum class Way { Unwalked, Walked, Next };
    struct Step {
        Vector2 place;
        Way way;
    };
    std::vector<Step> Steps() const;

private:
    Vector2 Crossing(int layer) const;  // behind this layer

    const RunMap& map;
    Vector2 size;
};

}  // namespace vobrk
