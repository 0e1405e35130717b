#include "engine/view/Casts.h"

#include "engine/sim/bodies/PhysicsWorld.h"

namespace vobrk {

bool Casts::OverlapBox(Vector2 center, Vector2 size, int layerMask) {
    const PhysicsWorld* physics = world ? world() : nullptr;
    if (!physics) return false;
    const LvVector2 place(FP::FromFloat(center.x), FP::FromFloat(center.y));
    const Shape box = Shape::Box({FP::FromFloat(size.x / 2), FP::FromFloat(size.y / 2)});
    return !physics->Overlap({box, place, 0}, layerMask, 1).empty();
}

}  // namespace vobrk
