/*
 * Checks boxes, the points where circles meet segments or other circles, and the search for a
 * point along a circle by angle. The inputs are chosen so that the fixed-point results come out
 * exactly, except for the angles, which get a tolerance. The intersection functions append to the
 * vector they are given and return how many points they added, so one vector gathers the results
 * of several calls.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/AABB.h"
#include "engine/base/CollideUtil.h"
#include "tests/engine/Fixed.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

TEST(AABBTest, EdgesBelongToBoxesButHoldNoPoints) {
    const AABB unit(LvVector2::zero, 1, 1);
    EXPECT_EQ(unit.LowerBound, LvVector2(-FP::Half));
    EXPECT_EQ(unit.UpperBound, LvVector2(FP::Half));
    EXPECT_EQ(unit.Perimeter(), 4);
    EXPECT_TRUE(unit.Contains(unit));
    EXPECT_TRUE(AABB::TestOverlap(unit, AABB({1, 1}, 1, 1)));
    EXPECT_FALSE(AABB::TestOverlap(unit, AABB({1 + Raw(2), 0}, 1, 1)));
    // A point must lie more than 0x200 raw steps inside the edge to be contained, although boxes
    // that merely touch do overlap.
    EXPECT_TRUE(unit.Contains(LvVector2(0, FP::Half - Raw(0x201))));
    EXPECT_FALSE(unit.Contains(LvVector2(0, FP::Half - Raw(0x200))));
    EXPECT_EQ(AABB::Combine(unit, AABB({2, 0}, 1, 1)).Center(), LvVector2(1, 0));
}

TEST(CollideUtilTest, CirclesMeetSegmentsAndCircles) {
    std::vector<LvVector2> points;
    EXPECT_EQ(CollideUtil::CircleLineIntersectionPoint({-2, 0}, {2, 0}, {0, 0}, 1, points), 2);
    EXPECT_EQ(CollideUtil::CircleLineIntersectionPoint({0, 0}, {0, 2}, {0, 0}, 1, points), 1);  // ends inside
    EXPECT_EQ(CollideUtil::CircleLineIntersectionPoint({-2, 1}, {2, 1}, {0, 0}, 1, points), 1);  // touches
    // The endless line would touch the circle at (0, 1), but the segment runs only from x = 2 to
    // 3.
    EXPECT_EQ(CollideUtil::CircleLineIntersectionPoint({2, 1}, {3, 1}, {0, 0}, 1, points), 0);
    EXPECT_EQ(CollideUtil::CircleLineIntersectionPoint({5, 5}, {5, 5}, {0, 0}, 1, points), 0);
    EXPECT_THAT(points, ElementsAre(LvVector2(-1, 0), LvVector2(1, 0), LvVector2(0, 1), LvVector2(0, 1)));

    points.clear();
    EXPECT_EQ(CollideUtil::FindCircleCircleIntersections({0, 0}, 1, {2, 0}, 1, points), 1);
    // Half the distance is 3 and the radius 5, so the points lie at y = -4 and 4.
    EXPECT_EQ(CollideUtil::FindCircleCircleIntersections({0, 0}, 5, {6, 0}, 5, points), 2);
    // Touching from within counts as two and adds the same point twice, while touching from
    // outside counts as one.
    EXPECT_EQ(CollideUtil::FindCircleCircleIntersections({0, 0}, 2, {1, 0}, 1, points), 2);  // from within
    // Equal circles share every point, and that is reported as none.
    EXPECT_EQ(CollideUtil::FindCircleCircleIntersections({0, 0}, 1, {0, 0}, 1, points), 0);
    EXPECT_EQ(CollideUtil::FindCircleCircleIntersections({0, 0}, 1, {3, 0}, 1, points), 0);
    EXPECT_THAT(points, ElementsAre(LvVector2(1, 0), LvVector2(3, -4), LvVector2(3, 4), LvVector2(2, 0),
                                    LvVector2(2, 0)));
}

TEST(CollideUtilTest, PointsAreReachedInTheDirectionOfTheTurn) {
    const std::vector<LvVector2> points = {{0, -1}, {-1, 0}, {0, 1}, {1, 0}};
    const LvVector2 start = {1, 0};
    LvVector2 point;
    FP turn;
    // The sign of the angle gives the direction, positive being counterclockwise, and its size is
    // the furthest turn allowed. With turnRound a point at the start itself is not taken as
    // reached at once.
    const auto nearest = [&](FP angle, bool turnRound) {
        return CollideUtil::FindCircleNearestStartPoint({0, 0}, start, angle, points, point, turn, turnRound);
    };
    EXPECT_TRUE(nearest(100, true));
    EXPECT_EQ(point, LvVector2(0, 1));
    EXPECT_NEAR(turn.AsDouble(), 90, 1e-6);
    EXPECT_TRUE(nearest(-100, true));
    EXPECT_EQ(point, LvVector2(0, -1));
    EXPECT_NEAR(turn.AsDouble(), -90, 1e-6);
    EXPECT_TRUE(nearest(100, false));
    EXPECT_EQ(point, start);
    // The first point in this direction is at 90 degrees, so 80 finds none and the output point is
    // reset to zero.
    EXPECT_FALSE(nearest(80, true));
    EXPECT_EQ(point, LvVector2::zero);
    EXPECT_FALSE(nearest(0, false));

    EXPECT_TRUE(CollideUtil::FindCircleFurthestStartPoint({0, 0}, start, 300, points, point, turn));
    EXPECT_EQ(point, LvVector2(0, -1));  // the long way round
    EXPECT_NEAR(turn.AsDouble(), 270, 1e-6);
}

}  // namespace
