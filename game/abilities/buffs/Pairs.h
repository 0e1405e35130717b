#pragma once
#include <vector>

#include "engine/base/StateTracker.h"

namespace vobrk {

// Rows list values as pairs: a type, then its value. This adds them to the bearer's values; with -1 it
// subtracts them again. Values that become zero are removed.
inline void AddPairs(const std::vector<int>& pairs, TrackableDictionary<int, int>& values, int sign) {
    for (size_t i = 0; i + 1 < pairs.size(); i += 2) {
        if ((values[pairs[i]] += sign * pairs[i + 1]) == 0) values.erase(pairs[i]);
    }
}

// The same for a count of each type.
inline void CountTypes(const std::vector<int>& types, TrackableDictionary<int, int>& counts, int sign) {
    for (int type : types) {
        if ((counts[type] += sign) == 0) counts.erase(type);
    }
}

}  // namespace vobrk
