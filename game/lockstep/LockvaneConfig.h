#pragma once
#include <bitset>

#include "engine/assets/AssetPackage.h"
#include "engine/base/LvVector2.h"

namespace vobrk {

// How the lockstep of a scene runs; a JSON file with the ending ".lockvane".
class LockvaneConfig : public Asset {
public:
    static constexpr int COLLISION_LAYERS = 32;
    static constexpr int COLLISION_TOGGLES = COLLISION_LAYERS * (COLLISION_LAYERS + 1) / 2;

    int32_t syncWindow = 10;  // ticks between the server's and ours, for inputs to arrive
    int32_t rollbackWindow = 0;
    int32_t panicWindow = 100;
    bool physics2DEnabled = true;
    LvVector2 gravity2D{0, -10};
    bool speculativeContacts2D = false;
    FP lockedTimeStep = FP::FromFloat(0.02f);  // the length of a tick in seconds

    // Bodies on such a pair of layers pass through each other.
    void SetIgnoreLayerCollision(int layerA, int layerB, bool ignore) {
        ignored[Pair(layerA, layerB)] = ignore;
    }
    bool GetIgnoreLayerCollision(int layerA, int layerB) const { return ignored[Pair(layerA, layerB)]; }

private:
    static int Pair(int layerA, int layerB);

    std::bitset<COLLISION_TOGGLES> ignored;
};

}  // namespace vobrk
