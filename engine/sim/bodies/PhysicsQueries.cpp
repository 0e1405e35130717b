/*
 * Answers questions about the bodies along a line, under a shape or along an arc. The tree first
 * offers bodies whose boxes and layers fit, and an exact test on the placed shape then decides.
 * The callbacks steer the tree's walk by what they return: false ends it. The arc search builds on
 * Overlap, with a simple shape laid over the arc, and then cuts the circle with the sides of the
 * boxes found.
 */
#include <algorithm>

#include "engine/base/CollideUtil.h"
#include "engine/sim/bodies/PhysicsWorld.h"

namespace vobrk {

namespace {

// The step through 32 unsigned bits keeps a negative mask from filling the upper half: -1 becomes
// 0xFFFFFFFF.
uint64_t KindsOf(int layerMask) { return static_cast<uint32_t>(layerMask); }

}  // namespace

Body* PhysicsWorld::Raycast(const LvVector2& start, const LvVector2& end, int layerMask) const {
    Body* hit = nullptr;
    auto meet = [&](int proxy) {
        Body& body = tree.Item<Body>(proxy);
        if (body.placed.Raycast(start, end)) hit = &body;
        // Ends at the first hit in tree order, which need not be the one nearest to the start.
        return !hit;
    };
    tree.QuerySegment(start, end, meet, KindsOf(layerMask));
    return hit;
}

std::optional<BodyHit> PhysicsWorld::DetailRaycast(const LvVector2& start, const LvVector2& end,
                                                   int layerMask, const Filter& customFilter) const {
    std::optional<BodyHit> nearest;
    FP best = FP::MaxValue;
    auto meet = [&](int proxy) {
        Body& body = tree.Item<Body>(proxy);
        std::optional<RayHit> hit = body.placed.Raycast(start, end);
        if (!hit || (customFilter && !customFilter(body))) return true;
        FP distance = LvVector2::DistanceSquared(hit->point, start);
        // Squared distances order the hits just as well without a root. Of two equally near hits,
        // the one found first stays.
        if (distance < best) {
            best = distance;
            nearest = BodyHit{&body, hit->point, hit->normal};
        }
        return true;
    };
    tree.QuerySegment(start, end, meet, KindsOf(layerMask));
    return nearest;
}

std::vector<Body*> PhysicsWorld::Overlap(const PlacedShape& shape, int layerMask, size_t most) const {
    std::vector<Body*> found;
    auto meet = [&](int proxy) {
        Body& body = tree.Item<Body>(proxy);
        // Collide adds a skin to boxes, so a box counts even across a gap as thin as that.
        if (Collide(body.placed, shape).IsTouching()) found.push_back(&body);
        return found.size() < most;
    };
    tree.Query(shape.Bounds(), meet, KindsOf(layerMask));
    return found;
}

std::optional<BodyHit> PhysicsWorld::ArcRayCastDetail(const LvVector2& center, const LvVector2& start,
                                                      FP angle, int layerMask,
                                                      const Filter& customFilter) const {
    if (angle == FP::Zero) return {};
    std::vector<Body*> near = Overlap(SweptArea(center, start, angle), layerMask);

    std::vector<LvVector2> points;
    std::vector<Body*> bodiesOfPoints;
    FP radius = LvVector2::Distance(center, start);
    for (Body* body : near) {
        if (body->GetShape().isCircle || (customFilter && !customFilter(*body))) continue;
        // The arc begins inside this box, so nothing can be nearer; the normal stays empty.
        if (body->placed.Contains(start)) return BodyHit{body, start, {}};
        std::array<LvVector2, 4> corners = body->placed.Corners();
        for (int i = 0; i < 4; i++) {
            CollideUtil::CircleLineIntersectionPoint(corners[i], corners[(i + 3) % 4], center, radius,
                                                     points);
        }
        // Gives this body to just the points that its sides added, as resize leaves earlier
        // entries alone. With 2 points before and 5 now, entries 2 to 4 are this body's.
        bodiesOfPoints.resize(points.size(), body);
    }

    LvVector2 point;
    FP turned;
    if (!CollideUtil::FindCircleNearestStartPoint(center, start, angle, points, point, turned, false))
        return {};
    // Relies on the point being an exact copy of one in the list. If two bodies share it, the
    // first one wins.
    size_t index = std::find(points.begin(), points.end(), point) - points.begin();
    // The normal carries the turn in x here, not a direction.
    return BodyHit{bodiesOfPoints[index], point, {turned, 0}};
}

// Covers the arc; it need not be tight.
PlacedShape PhysicsWorld::SweptArea(const LvVector2& center, const LvVector2& start, FP angle) {
    FP radius = LvVector2::Distance(center, start);
    // Past half a turn the box below would no longer cover the arc, so the whole circle is taken.
    if (FP::FastAbs(angle) > FP::Deg_180) return {Shape::Circle(radius), center, 0};

    // Seen from the centre with `start` on the x axis: from the end's x to the start's, and as high as the
    // arc.
    LvVector2 end = LvVector2::RotateByOrigin({radius, 0}, angle);
    // From a quarter turn on, the arc has passed its highest point, so the radius counts and not
    // the end. With radius 2 and 90 degrees, the end is (0, 2), half is (1, 1) and the box's
    // centre lies at (1, 1).
    FP height = FP::FastAbs(angle) < FP::Deg_90 ? end.y : radius * FP::Sign(angle);
    LvVector2 half((radius - end.x) * FP::Half, FP::FastAbs(height) * FP::Half);
    LvVector2 toStart = start - center;
    PlacedShape area(Shape::Box(half), center, FP::Atan2(toStart.y, toStart.x));
    area.center = center + area.ToWorld({end.x + half.x, height * FP::Half});
    return area;
}

}  // namespace vobrk
