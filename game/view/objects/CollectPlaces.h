#pragma once
#include <functional>

#include "engine/base/Kept.h"
#include "engine/base/Vector2.h"

namespace vobrk {

// Where in the world lies what shows the local player's gold and energy on the screen. What is collected flies
// there; without one it flies to the player.
struct CollectPlaces {
    std::function<Vector2()> gold, energy;
};
inline Kept<CollectPlaces> collectPlaces{Lifetime::Scene};

}  // namespace vobrk
