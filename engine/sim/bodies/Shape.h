#pragma once
#include <array>
#include <optional>

#include "engine/base/AABB.h"

namespace vobrk {

// What a body is made of: a circle or a rectangle around its position.
struct Shape {
    static Shape Circle(FP radius) { return {true, radius, {}}; }
    static Shape Box(const LvVector2& halfExtents) { return {false, 0, halfExtents}; }

    bool isCircle;
    FP radius;
    LvVector2 halfExtents;

    FP Inertia() const;  // for a mass of 1
};

struct RayHit {
    LvVector2 point;
    LvVector2 normal;
};

// A shape where it stands in the world.
class PlacedShape {
public:
    PlacedShape(const Shape& shape, const LvVector2& center, FP angle) : shape(shape), center(center) {
        Turn(angle);
    }

    Shape shape;
    LvVector2 center;
    LvVector2 right;  // the shape's own x axis

    void Turn(FP angle);  // in radians
    LvVector2 Up() const { return {-right.y, right.x}; }
    LvVector2 ToLocal(const LvVector2& direction) const {
        return {LvVector2::Dot(direction, right), LvVector2::Cross(right, direction)};
    }
    LvVector2 ToWorld(const LvVector2& direction) const { return right * direction.x + Up() * direction.y; }

    AABB Bounds() const;
    std::array<LvVector2, 4> Corners() const;  // of a box, counter-clockwise
    bool Contains(const LvVector2& point) const;

    // Where the segment enters; nothing when it starts inside.
    std::optional<RayHit> Raycast(const LvVector2& start, const LvVector2& end) const;

private:
    std::optional<RayHit> RaycastCircle(const LvVector2& start, const LvVector2& end) const;
    std::optional<RayHit> RaycastBox(const LvVector2& start, const LvVector2& end) const;
};

}  // namespace vobrk
