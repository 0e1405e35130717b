#include "engine/base/CollideUtil.h"

namespace vobrk {

int CollideUtil::CircleLineIntersectionPoint(LvVector2 pointA, LvVector2 pointB, LvVector2 center, FP radius,
                                             std::vector<LvVector2>& intersectionPointList) {
    const LvVector2 line = pointB - pointA, toCenter = center - pointA;
    const FP lengthSquared = line.LengthSquared();
    if (lengthSquared == 0) return 0;
    const FP p = LvVector2::Dot(line, toCenter) / lengthSquared;
    const FP q = (toCenter.LengthSquared() - radius * radius) / lengthSquared;
    const FP discriminant = p * p - q;
    if (discriminant < 0) return 0;

    const FP root = FP::Sqrt(discriminant);
    const FP LvVector2::*axis = line.x != 0 ? &LvVector2::x : &LvVector2::y;
    const FP low = FP::Min(pointA.*axis, pointB.*axis), high = FP::Max(pointA.*axis, pointB.*axis);
    int count = 0;
    for (const FP factor : {root - p, -p - root}) {
        const LvVector2 point = pointA - line * factor;
        if (point.*axis >= low && point.*axis <= high) {
            intersectionPointList.push_back(point);
            count++;
        }
        if (discriminant == 0) break;
    }
    return count;
}

int CollideUtil::FindCircleCircleIntersections(LvVector2 center0, FP radius0, LvVector2 center1, FP radius1,
                                               std::vector<LvVector2>& pointList) {
    const LvVector2 between = center1 - center0;
    const FP distance = between.magnitude();
    if (distance > radius0 + radius1 || distance < FP::FastAbs(radius0 - radius1)) return 0;
    if (distance == 0) return 0;  // the same circle

    const FP a = (radius0 * radius0 - radius1 * radius1 + distance * distance) / (2 * distance);
    const FP h =
        FP::Sqrt(FP::Max(radius0 * radius0 - a * a, 0));  // rounding can take a tangent a hair below 0
    const LvVector2 middle(center0.x + a * between.x / distance, center0.y + a * between.y / distance);
    const LvVector2 aside(h * between.y / distance, h * between.x / distance);
    pointList.emplace_back(middle.x + aside.x, middle.y - aside.y);
    if (distance == radius0 + radius1) return 1;
    pointList.emplace_back(middle.x - aside.x, middle.y + aside.y);
    return 2;
}

namespace {

bool FindStartPoint(bool furthest, LvVector2 center, LvVector2 start, FP angle,
                    const std::vector<LvVector2>& points, LvVector2& point, FP& deltaAngle,
                    bool isTurnRound) {
    const int sign = FP::Sign(angle);
    const FP limit = FP::FastAbs(angle * FP::Deg2Rad);
    bool found = false;
    FP best = 0;
    point = LvVector2::zero;
    for (const LvVector2 candidate : points) {
        FP radian = LvVector2::SignedRadian(start - center, candidate - center);
        if (!furthest) {
            if (radian == 0 && isTurnRound) continue;
            if (FP::FastAbs(radian) < FP::EN2) radian = 0;
        }
        // It lies in the other direction, so it is reached the long way round.
        if (FP::Sign(radian) == -sign) radian += FP::PiTimes2 * sign;
        const FP turn = FP::FastAbs(radian);
        if (turn >= limit || (found && (furthest ? turn <= best : turn >= best))) continue;
        found = true;
        best = turn;
        point = candidate;
    }
    deltaAngle = best * sign * FP::Rad2Deg;
    return found;
}

}  // namespace

bool CollideUtil::FindCircleNearestStartPoint(LvVector2 center, LvVector2 start, FP angle,
                                              const std::vector<LvVector2>& pointList, LvVector2& point,
                                              FP& deltaAngle, bool isTurnRound) {
    return FindStartPoint(false, center, start, angle, pointList, point, deltaAngle, isTurnRound);
}

bool CollideUtil::FindCircleFurthestStartPoint(LvVector2 center, LvVector2 start, FP angle,
                                               const std::vector<LvVector2>& pointList, LvVector2& point,
                                               FP& deltaAngle) {
    return FindStartPoint(true, center, start, angle, pointList, point, deltaAngle, false);
}

}  // namespace vobrk
