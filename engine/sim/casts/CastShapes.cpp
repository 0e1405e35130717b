#include "engine/sim/casts/CastShapes.h"

#include <array>

#include "engine/sim/PhysicsSettings.h"

namespace vobrk {

namespace {

// How one rectangle sees another, from its own centre and along its own axes.
struct View {
    FP gap;              // the widest along an axis; above 0 when the axis tells them apart
    FP distanceSquared;  // to the other's nearest corner

    View(const RectStruct& from, const RectStruct& to) {
        const LvVector2 half = from.size * FP::Half, otherHalf = to.size * FP::Half;
        const LvVector2 between = to.position - from.position;
        const LvVector2 center(from.cos * between.x + from.sin * between.y,
                               from.cos * between.y - from.sin * between.x);
        const FP cos = from.cos * to.cos + from.sin * to.sin, sin = from.cos * to.sin - from.sin * to.cos;
        const LvVector2 right = LvVector2(cos, sin) * otherHalf.x, up = LvVector2(-sin, cos) * otherHalf.y;

        const LvVector2 reach(FP::FastAbs(right.x) + FP::FastAbs(up.x),
                              FP::FastAbs(right.y) + FP::FastAbs(up.y));
        gap = FP::Max(FP::FastAbs(center.x) - reach.x - half.x, FP::FastAbs(center.y) - reach.y - half.y);

        distanceSquared = FP::MaxValue;
        for (const LvVector2 corner :
             {center + right + up, center + right - up, center - right + up, center - right - up}) {
            const LvVector2 beyond(FP::Max(FP::FastAbs(corner.x) - half.x, 0),
                                   FP::Max(FP::FastAbs(corner.y) - half.y, 0));
            distanceSquared = FP::Min(distanceSquared, beyond.LengthSquared());
        }
    }
};

bool IsAngleInSector(FP target, FP start, FP end) {
    return start < end ? start <= target && target <= end : target >= start || target <= end;
}

// Segments that only touch don't cross.
bool IsLinesIntersect(LvVector2 a1, LvVector2 a2, LvVector2 b1, LvVector2 b2) {
    const auto liesLeft = [](LvVector2 from, LvVector2 to, LvVector2 point) {
        return FP::Sign(LvVector2::Cross(to - from, point - from));
    };
    return liesLeft(a1, a2, b1) * liesLeft(a1, a2, b2) < 0 && liesLeft(b1, b2, a1) * liesLeft(b1, b2, a2) < 0;
}

}  // namespace

AABB RectStruct::Bounds() const {
    const LvVector2 half = size * FP::Half;
    if (sin == 0) return {position - half, position - half + size};
    const LvVector2 right = LvVector2(cos, sin) * half.x, up = LvVector2(-sin, cos) * half.y;
    const LvVector2 reach(FP::FastAbs(right.x) + FP::FastAbs(up.x) + PhysicsSettings::PolygonRadius,
                          FP::FastAbs(right.y) + FP::FastAbs(up.y) + PhysicsSettings::PolygonRadius);
    return {position - reach, position + reach};
}

bool RectStruct::Overlaps(const RectStruct& other) const {
    if (sin == 0 && other.sin == 0) return AABB::TestOverlap(aabb, other.aabb);
    constexpr FP skin = 2 * PhysicsSettings::PolygonRadius + 10 * PhysicsSettings::Epsilon;
    const View mine(*this, other);
    if (mine.gap >= skin) return false;
    const View others(other, *this);
    if (mine.gap <= 0 && others.gap <= 0) return true;
    return FP::Min(mine.distanceSquared, others.distanceSquared) < skin * skin;
}

LvVector2 CircleStruct::PointAt(FP degrees) const {
    const FP angle = degrees * FP::Deg2Rad;
    return position + LvVector2(FP::FastCos(angle), FP::FastSin(angle)) * radius;
}

CircleStruct::CircleStruct(LvVector2 center, FP radius)
    : aabb(center - LvVector2(radius), center + LvVector2(radius)),
      position(center),
      radius(radius),
      isSector(false) {}

CircleStruct::CircleStruct(LvVector2 center, FP radius, FP startAngle, FP endAngle)
    : aabb(center, center),
      position(center),
      radius(radius),
      isSector(true),
      startAngle(startAngle),
      endAngle(endAngle),
      startPoint(PointAt(startAngle)),
      endPoint(PointAt(endAngle)) {
    const auto add = [&](LvVector2 point) { aabb = AABB::Combine(aabb, AABB(point, point)); };
    add(startPoint);
    add(endPoint);
    for (const FP angle : {FP::Zero, FP::Deg_90, FP::Deg_180, FP::Deg_270}) {
        if (IsAngleInSector(angle, startAngle, endAngle)) add(PointAt(angle));
    }
}

bool CircleStruct::Overlaps(const AABB& box) const {
    if (isSector) return SectorOverlaps(box);
    const LvVector2 nearest = LvVector2::Max(box.LowerBound, LvVector2::Min(position, box.UpperBound));
    return LvVector2::DistanceSquared(position, nearest) <= radius * radius;
}

bool CircleStruct::SectorOverlaps(const AABB& box) const {
    if (box.Contains(position) || box.Contains(startPoint) || box.Contains(endPoint)) return true;
    const LvVector2 low = box.LowerBound, high = box.UpperBound;
    const std::array<LvVector2, 4> corners = {low, LvVector2(high.x, low.y), high, LvVector2(low.x, high.y)};
    for (const LvVector2 corner : corners) {
        if (LvVector2::DistanceSquared(corner, position) < radius * radius && CheckIntersectionAngle(corner))
            return true;
    }
    for (int i = 0; i < 4; i++) {
        const LvVector2 start = corners[i], end = corners[(i + 1) % 4];
        if (IsLinesIntersect(position, startPoint, start, end) ||
            IsLinesIntersect(position, endPoint, start, end) || LineCircleIntersect(start, end)) {
            return true;
        }
    }
    return false;
}

// A start or end below 0 stays below 0, and no point has such an angle.
bool CircleStruct::CheckIntersectionAngle(LvVector2 point) const {
    const LvVector2 arm = point - position;
    const FP angle = (FP::Atan2(arm.y, arm.x) * FP::Rad2Deg + FP::FullCircle) % FP::FullCircle;
    return IsAngleInSector(angle, startAngle % FP::FullCircle, endAngle % FP::FullCircle);
}

bool CircleStruct::LineCircleIntersect(LvVector2 start, LvVector2 end) const {
    const LvVector2 line = end - start, arm = start - position;
    const FP a = line.LengthSquared(), b = 2 * LvVector2::Dot(arm, line),
             c = arm.LengthSquared() - radius * radius;
    const FP discriminant = b * b - 4 * a * c;
    if (discriminant < 0) return false;
    const FP root = FP::Sqrt(discriminant);
    for (const FP t : {(-b - root) / (2 * a), (-b + root) / (2 * a)}) {
        if (t >= 0 && t <= 1 && CheckIntersectionAngle(start + line * t)) return true;
    }
    return false;
}

}  // namespace vobrk
