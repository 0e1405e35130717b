#include "engine/sim/bodies/Collide.h"

#include "engine/sim/PhysicsSettings.h"

namespace vobrk {

namespace {

constexpr FP skin = PhysicsSettings::PolygonRadius;

struct Way {
    LvVector2 direction;
    FP length;
};

// Direction and length: exact along the axes, and never without a direction.
Way Measure(const LvVector2& way) {
    if (way.y == FP::Zero) return {{FP::SignNoZero(way.x), 0}, FP::FastAbs(way.x)};
    if (way.x == FP::Zero) return {{0, FP::SignNoZero(way.y)}, FP::FastAbs(way.y)};
    FP length = way.magnitude();
    if (length == FP::Zero) return {{FP::SignNoZero(way.x), 0}, 0};
    return {way / length, length};
}

Manifold OnePoint(const LvVector2& normal, const LvVector2& surfaceOfFirst, FP separation) {
    Manifold manifold;
    manifold.normal = normal;
    manifold.count = 1;
    manifold.points[0] = {surfaceOfFirst + normal * (separation * FP::Half), separation, 0};
    return manifold;
}

Manifold CircleAndCircle(const PlacedShape& a, const PlacedShape& b, FP reach) {
    FP radii = a.shape.radius + b.shape.radius;
    Way way = Measure(b.center - a.center);
    if (way.length > radii + reach) return {};
    return OnePoint(way.direction, a.center + way.direction * a.shape.radius, way.length - radii);
}

Manifold BoxAndCircle(const PlacedShape& box, const PlacedShape& circle, FP reach) {
    LvVector2 center = box.ToLocal(circle.center - box.center);
    const LvVector2& half = box.shape.halfExtents;
    LvVector2 nearest = LvVector2::Max(-half, LvVector2::Min(center, half));
    FP radii = circle.shape.radius + skin;

    Way way;
    if (nearest == center) {  // the circle's centre is inside: out by the shortest way
        FP depthX = half.x - FP::FastAbs(center.x);
        FP depthY = half.y - FP::FastAbs(center.y);
        way = depthX < depthY ? Way{{FP::SignNoZero(center.x), 0}, -depthX}
                              : Way{{0, FP::SignNoZero(center.y)}, -depthY};
        nearest = center - way.direction * way.length;
    } else {
        way = Measure(center - nearest);
        if (way.length > radii + reach) return {};
    }
    LvVector2 normal = box.ToWorld(way.direction);
    return OnePoint(normal, box.center + box.ToWorld(nearest) + normal * skin, way.length - radii);
}

// The side of a box that faces another one across the widest gap.
struct Facing {
    FP gap;
    LvVector2 normal;
    FP toSide;        // from the box's centre
    FP alongSide;     // half the side's length
    bool isSideways;  // the normal is the box's x axis
};

Facing FindFacing(const PlacedShape& box, const PlacedShape& other) {
    LvVector2 apart = box.ToLocal(other.center - box.center);
    LvVector2 turn = box.ToLocal(other.right);
    FP cosine = FP::FastAbs(turn.x), sine = FP::FastAbs(turn.y);
    const LvVector2& half = box.shape.halfExtents;
    const LvVector2& others = other.shape.halfExtents;
    FP gapX = FP::FastAbs(apart.x) - half.x - (cosine * others.x + sine * others.y);
    FP gapY = FP::FastAbs(apart.y) - half.y - (sine * others.x + cosine * others.y);
    if (gapX > gapY) return {gapX, apart.x < FP::Zero ? -box.right : box.right, half.x, half.y, true};
    return {gapY, apart.y < FP::Zero ? -box.Up() : box.Up(), half.y, half.x, false};
}

Manifold BoxAndBox(const PlacedShape& a, const PlacedShape& b, FP reach) {
    FP radii = skin + skin;
    Facing sideOfA = FindFacing(a, b);
    Facing sideOfB = FindFacing(b, a);
    if (FP::Max(sideOfA.gap, sideOfB.gap) > radii + reach) return {};

    // Of two equal gaps always the same one, or the points would change from step to step.
    bool isB = sideOfB.gap > sideOfA.gap + PhysicsSettings::LinearSlop * FP::EN1;
    const PlacedShape& box = isB ? b : a;
    const PlacedShape& other = isB ? a : b;
    const Facing& side = isB ? sideOfB : sideOfA;
    LvVector2 along(-side.normal.y, side.normal.x);

    // The side of the other box that faces this one most directly, as a segment.
    LvVector2 back = other.ToLocal(-side.normal);
    const LvVector2& half = other.shape.halfExtents;
    bool isSideways = FP::FastAbs(back.x) > FP::FastAbs(back.y);
    LvVector2 middle =
        isSideways ? LvVector2(half.x * FP::Sign(back.x), 0) : LvVector2(0, half.y * FP::Sign(back.y));
    LvVector2 toEnd = isSideways ? LvVector2(0, half.y) : LvVector2(half.x, 0);
    LvVector2 origin = other.center - box.center;
    struct End {
        FP out, aside;  // seen from this box: along the normal, along the side
    };
    auto seen = [&](const LvVector2& local) {
        LvVector2 place = origin + other.ToWorld(local);
        return End{LvVector2::Dot(place, side.normal), LvVector2::Dot(place, along)};
    };
    std::array<End, 2> ends = {seen(middle - toEnd), seen(middle + toEnd)};

    // What reaches past this box's side is cut off.
    End first = ends[0], second = ends[1];
    for (End& end : ends) {
        FP limit = FP::Max(-side.alongSide, FP::Min(end.aside, side.alongSide));
        if (limit == end.aside) continue;
        FP length = second.aside - first.aside;
        if (length == FP::Zero) return {};
        FP share = (limit - first.aside) / length;
        if (share < FP::Zero || share > FP::One) return {};  // they pass each other at a corner
        end = {first.out + (second.out - first.out) * share, limit};
    }

    Manifold manifold;
    manifold.normal = isB ? -side.normal : side.normal;
    for (int i = 0; i < 2; i++) {
        FP gap = ends[i].out - side.toSide;
        if (gap > radii + reach) continue;
        LvVector2 place = box.center + side.normal * (side.toSide + gap * FP::Half) + along * ends[i].aside;
        int feature = i + 2 * isSideways + 4 * side.isSideways + 8 * isB;
        manifold.points[manifold.count++] = {place, gap - radii, feature};
    }
    return manifold;
}

}  // namespace

Manifold Collide(const PlacedShape& a, const PlacedShape& b, FP reach) {
    if (a.shape.isCircle && b.shape.isCircle) return CircleAndCircle(a, b, reach);
    if (b.shape.isCircle) return BoxAndCircle(a, b, reach);
    if (a.shape.isCircle) {
        Manifold manifold = BoxAndCircle(b, a, reach);
        manifold.normal = -manifold.normal;
        return manifold;
    }
    return BoxAndBox(a, b, reach);
}

}  // namespace vobrk
