#include "engine/view/Casts.h"

#include <cmath>

#include "engine/sim/bodies/PhysicsWorld.h"

namespace vobrk {

namespace {

bool Meets(const Shape& shape, Vector2 center, float radians, int layerMask) {
    const PhysicsWorld* world = Casts::world ? Casts::world() : nullptr;
    if (!world) return false;
    LvVector2 place(FP::FromFloat(center.x), FP::FromFloat(center.y));
    return !world->Overlap({shape, place, FP::FromFloat(radians)}, layerMask, 1).empty();
}

Shape BoxOf(Vector2 size) { return Shape::Box({FP::FromFloat(size.x / 2), FP::FromFloat(size.y / 2)}); }

}  // namespace

bool Casts::OverlapBox(Vector2 center, Vector2 size, int layerMask) {
    return Meets(BoxOf(size), center, 0, layerMask);
}

bool Casts::CircleCast(Vector2 start, float radius, Vector2 way, int layerMask) {
    Shape circle = Shape::Circle(FP::FromFloat(radius));
    if (Meets(circle, start, 0, layerMask)) return true;
    float length = std::hypot(way.x, way.y);
    if (length == 0) return false;
    return Meets(circle, start + way, 0, layerMask) ||
           Meets(BoxOf({length, radius * 2}), start + way * 0.5f, std::atan2(way.y, way.x), layerMask);
}

}  // namespace vobrk
