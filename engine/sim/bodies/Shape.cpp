#include "engine/sim/bodies/Shape.h"

#include "engine/sim/PhysicsSettings.h"

namespace vobrk {

FP Shape::Inertia() const {
    if (isCircle) return radius * radius * FP::Half;
    return halfExtents.LengthSquared() / 3;
}

void PlacedShape::Turn(FP angle) { right = {FP::Cos(angle), FP::Sin(angle)}; }

AABB PlacedShape::Bounds() const {
    LvVector2 reach(shape.radius);
    if (!shape.isCircle) {
        FP cosine = FP::FastAbs(right.x), sine = FP::FastAbs(right.y);
        const LvVector2& half = shape.halfExtents;
        reach = {cosine * half.x + sine * half.y, sine * half.x + cosine * half.y};
        reach = reach + LvVector2(PhysicsSettings::PolygonRadius);
    }
    return {center - reach, center + reach};
}

std::array<LvVector2, 4> PlacedShape::Corners() const {
    LvVector2 x = right * shape.halfExtents.x;
    LvVector2 y = Up() * shape.halfExtents.y;
    return {center - x - y, center + x - y, center + x + y, center - x + y};
}

bool PlacedShape::Contains(const LvVector2& point) const {
    LvVector2 local = ToLocal(point - center);
    if (shape.isCircle) return local.LengthSquared() <= shape.radius * shape.radius;
    return FP::FastAbs(local.x) <= shape.halfExtents.x && FP::FastAbs(local.y) <= shape.halfExtents.y;
}

std::optional<RayHit> PlacedShape::Raycast(const LvVector2& start, const LvVector2& end) const {
    return shape.isCircle ? RaycastCircle(start, end) : RaycastBox(start, end);
}

std::optional<RayHit> PlacedShape::RaycastCircle(const LvVector2& start, const LvVector2& end) const {
    FP length = LvVector2::Distance(start, end);
    if (length == FP::Zero) return {};
    LvVector2 direction = (end - start) / length;
    LvVector2 toCenter = center - start;
    FP aside = LvVector2::Cross(direction, toCenter);
    FP inside = shape.radius * shape.radius - aside * aside;
    if (inside < FP::Zero) return {};
    FP way = LvVector2::Dot(direction, toCenter) - FP::Sqrt(inside);
    if (way < FP::Zero || way > length) return {};
    LvVector2 point = start + direction * way;
    return RayHit{point, (point - center).normalized()};
}

std::optional<RayHit> PlacedShape::RaycastBox(const LvVector2& start, const LvVector2& end) const {
    LvVector2 from = ToLocal(start - center);
    LvVector2 way = ToLocal(end - start);
    FP enter = FP::MinValue, leave = FP::One;  // as shares of the way
    LvVector2 normal;

    auto crosses = [&](FP at, FP speed, FP half, const LvVector2& axis) {
        if (speed == FP::Zero) return FP::FastAbs(at) <= half;
        FP nearSide = speed > FP::Zero ? -half : half;
        FP first = (nearSide - at) / speed;
        if (first > enter) {
            enter = first;
            normal = speed > FP::Zero ? -axis : axis;
        }
        leave = FP::Min(leave, (-nearSide - at) / speed);
        return true;
    };
    if (!crosses(from.x, way.x, shape.halfExtents.x, right)) return {};
    if (!crosses(from.y, way.y, shape.halfExtents.y, Up())) return {};
    if (enter < FP::Zero || enter > leave) return {};
    return RayHit{start + (end - start) * enter, normal};
}

}  // namespace vobrk
