#include <gtest/gtest.h>

#include "engine/sim/bodies/PhysicsWorld.h"

namespace vobrk {
namespace {

constexpr int everyLayer = -1;

// Boxes of size 1 at x = 3 and x = 6 on layers 1 and 2, a circle of radius 1 around (0, 5) on layer 3.
class PhysicsQueriesTest : public testing::Test {
protected:
    PhysicsQueriesTest() {
        Place(near, {3, 0}, 1);
        Place(far, {6, 0}, 2);
        Place(circle, {0, 5}, 3);
    }
    static void Place(Body& body, const LvVector2& place, int layer) {
        body.SetLvPosition(place);
        body.SetLayer(layer);
    }
    static PlacedShape BoxAt(const LvVector2& place, int size) {
        return {Shape::Box(LvVector2(size, size) * FP::Half), place, 0};
    }

    PhysicsWorld world{{0, 0}};
    Body& far = world.AddBody(Shape::Box({FP::Half, FP::Half}), BodyKind::Static);
    Body& near = world.AddBody(Shape::Box({FP::Half, FP::Half}), BodyKind::Static);
    Body& circle = world.AddBody(Shape::Circle(1), BodyKind::Dynamic);
};

TEST_F(PhysicsQueriesTest, ARayFindsBodiesOfItsLayersThatItCrosses) {
    struct {
        LvVector2 start, end;
        int layers;
        Body* hit;
    } const cases[] = {
        {{0, 0}, {10, 0}, 1 << 1, &near},       {{0, 0}, {10, 0}, 1 << 2, &far},
        {{0, 0}, {10, 0}, 1 << 3, nullptr},     {{0, 0}, {2, 0}, everyLayer, nullptr},
        {{0, 1}, {10, 1}, everyLayer, nullptr}, {{3, 0}, {3, 2}, everyLayer, nullptr},  // begins inside
        {{0, 0}, {0, 10}, everyLayer, &circle}, {{0, 5}, {0, 10}, everyLayer, nullptr},
        {{2, -1}, {5, 2}, everyLayer, &near},
    };
    for (auto& one : cases) {
        EXPECT_EQ(world.Raycast(one.start, one.end, one.layers), one.hit);
        auto detail = world.DetailRaycast(one.start, one.end, one.layers);
        EXPECT_EQ(detail ? detail->body : nullptr, one.hit);
    }
    Body* any = world.Raycast({0, 0}, {10, 0}, everyLayer);
    EXPECT_TRUE(any == &near || any == &far);
    near.SetLvDisabled(true);
    EXPECT_EQ(world.Raycast({0, 0}, {10, 0}, everyLayer), &far);
}

TEST_F(PhysicsQueriesTest, ADetailedRayTellsWhereItEntersTheNearestBodyThatPassesTheFilter) {
    auto hit = world.DetailRaycast({0, 0}, {10, 0}, everyLayer);
    EXPECT_EQ(hit->body, &near);
    EXPECT_EQ(hit->point, LvVector2(FP(5) / 2, 0));
    EXPECT_EQ(hit->normal, LvVector2(-1, 0));
    hit = world.DetailRaycast({10, 0}, {0, 0}, everyLayer);
    EXPECT_EQ(hit->body, &far);
    EXPECT_EQ(hit->normal, LvVector2(1, 0));
    hit = world.DetailRaycast({0, 0}, {10, 0}, everyLayer, [&](const Body& body) { return &body != &near; });
    EXPECT_EQ(hit->body, &far);
    EXPECT_FALSE(world.DetailRaycast({0, 0}, {10, 0}, everyLayer, [](const Body&) { return false; }));

    hit = world.DetailRaycast({0, 0}, {0, 10}, everyLayer);
    EXPECT_LT(LvVector2::Distance(hit->point, {0, 4}), FP::EN6);
    EXPECT_LT(LvVector2::Distance(hit->normal, {0, -1}), FP::EN6);

    near.SetLvOrientation(FP::Pi / 4);
    hit = world.DetailRaycast({0, 0}, {10, 0}, everyLayer);
    EXPECT_LT(FP::Abs(hit->point.x - (FP(3) - FP::Sqrt(FP::Half))), FP::EN3);
}

TEST_F(PhysicsQueriesTest, FindsWhatAShapeOverlaps) {
    EXPECT_EQ(world.Overlap(BoxAt({4, 0}, 4), everyLayer).size(), 2u);
    EXPECT_EQ(world.Overlap(BoxAt({4, 0}, 4), everyLayer, 1).size(), 1u);
    EXPECT_EQ(world.Overlap(BoxAt({4, 0}, 4), 1 << 2), std::vector<Body*>{&far});
    EXPECT_TRUE(world.Overlap(BoxAt({4, 3}, 4), everyLayer).empty());
    EXPECT_EQ(world.Overlap({Shape::Circle(2), {0, 2}, 0}, everyLayer), std::vector<Body*>{&circle});

    // A long thin box reaches the near one only when it is turned.
    PlacedShape thin(Shape::Box({3, FP::EN1}), {1, 2}, 0);
    EXPECT_TRUE(world.Overlap(thin, everyLayer).empty());
    thin.Turn(-FP::Pi / 4);
    EXPECT_EQ(world.Overlap(thin, everyLayer), std::vector<Body*>{&near});
}

TEST_F(PhysicsQueriesTest, AnArcMeetsTheFirstBoxOnItsWay) {
    struct {
        LvVector2 start;
        int angle;
        Body* hit;
        int from, to;  // where the arc stops, in degrees
    } const cases[] = {
        {{0, 3}, 90, nullptr, 0, 0},     // away from both
        {{0, 3}, -90, &near, -81, -80},  // the box's upper side
        {{0, 3}, -70, nullptr, 0, 0},   {{0, -6}, 90, &far, 85, 86},
        {{0, 3}, 300, &near, 260, 261},                                // nearly round
        {{3, 0}, 90, &near, 0, 0},                                     // begins inside
        {{0, 3}, 0, nullptr, 0, 0},     {{0, 4}, 180, nullptr, 0, 0},  // a circle is no obstacle
    };
    for (auto& one : cases) {
        auto hit = world.ArcRayCastDetail({0, 0}, one.start, one.angle, everyLayer);
        EXPECT_EQ(hit ? hit->body : nullptr, one.hit) << one.angle;
        if (!hit) continue;
        EXPECT_GE(hit->normal.x, FP(one.from));
        EXPECT_LE(hit->normal.x, FP(one.to));
    }
    auto others = [&](const Body& body) { return &body != &near; };
    EXPECT_FALSE(world.ArcRayCastDetail({0, 0}, {0, 3}, -90, everyLayer, others));
    EXPECT_FALSE(world.ArcRayCastDetail({0, 0}, {0, 3}, -90, 1 << 2));
}

}  // namespace
}  // namespace vobrk
