#pragma once
#include <functional>

#include "engine/base/Kept.h"
#include "engine/base/Vector2.h"

namespace vobrk {

// Where the local player's gold and energy are displayed, as places in the world. Collected things fly there,
// or to the player if there is no display.
struct CollectPlaces {
    std::function<Vector2()> gold, energy;
};
inline Kept<CollectPlaces> collectPlaces{Lifetime::Scene};

}  // namespace vobrk
