#pragma once
#include "engine/base/Vector2.h"

namespace vobrk {

class PhysicsWorld;

// Lets views ask, in floats, whether something is in the way. What they learn never goes back into the
// simulation. Bit n of a mask stands for the bodies of layer n.
class Casts {
public:
    // The bodies to ask, or none. Only a world that no other thread is stepping.
    inline static const PhysicsWorld* (*world)() = nullptr;

    static bool OverlapBox(Vector2 center, Vector2 size, int layerMask);
};

}  // namespace vobrk
