#pragma once
#include <array>

#include "engine/assets/Asset.h"
#include "engine/base/LvVector2.h"

namespace vobrk {

// How the lockstep of a scene runs; a JSON file with the ending ".lockvane".
class LockvaneConfig : public Asset {
public:
    static constexpr int COLLISION_LAYERS = 32;

    int32_t syncWindow = 10;  // how many ticks local runs and replays are behind the clock
    int32_t rollbackWindow = 0;
    int32_t panicWindow = 100;
    bool physics2DEnabled = true;
    LvVector2 gravity2D{0, -10};
    bool speculativeContacts2D = false;
    FP lockedTimeStep = FP::FromFloat(0.02f);  // the length of a tick in seconds

    // Bodies on these two layers pass through each other.
    void SetIgnoreLayerCollision(int layerA, int layerB, bool ignore) {
        for (auto [one, other] : {std::pair(layerA, layerB), std::pair(layerB, layerA)}) {
            uint32_t& layers = ignored.at(one);
            layers = ignore ? layers | 1u << other : layers & ~(1u << other);
        }
    }
    uint32_t IgnoredLayers(int layer) const { return ignored.at(layer); }  // one bit for each layer

private:
    std::array<uint32_t, COLLISION_LAYERS> ignored{};
};

}  // namespace vobrk
