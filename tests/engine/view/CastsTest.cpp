#include "engine/view/Casts.h"

#include <gtest/gtest.h>

#include "engine/sim/bodies/PhysicsWorld.h"

namespace vobrk {
namespace {

TEST(Casts, FindWhatStandsInTheWay) {
    EXPECT_FALSE(Casts::CircleCast({}, 1, {5, 0}, ~0));
    static PhysicsWorld world{LvVector2()};
    Body& wall = world.AddBody(Shape::Box({1, 1}), BodyKind::Static);
    wall.SetLvPosition({5, 0});
    wall.SetLayer(3);
    Casts::world = []() -> const PhysicsWorld* { return &world; };

    struct {
        Vector2 start, way;
        int layerMask;
        bool meets;
    } cases[] = {{{0, 0}, {3.8f, 0}, 8, true},   {{0, 0}, {3.6f, 0}, 8, false}, {{0, 0}, {3.8f, 0}, 4, false},
                 {{5, -4}, {0, 9}, 8, true},     {{2, -4}, {6, 6}, 8, true},    {{0, -4}, {6, 6}, 8, true},
                 {{-1, -4}, {6, 6}, 8, true},    {{1, 1.4f}, {9, 0}, 8, false}, {{1, 1.2f}, {9, 0}, 8, true},
                 {{5.5f, 0.5f}, {0, 0}, 8, true}};
    for (auto& one : cases) {
        EXPECT_EQ(Casts::CircleCast(one.start, 0.3f, one.way, one.layerMask), one.meets)
            << one.start.x << ", " << one.start.y;
    }
    EXPECT_TRUE(Casts::OverlapBox({2, 0}, {4.1f, 1}, 8));
    EXPECT_FALSE(Casts::OverlapBox({2, 0}, {3.9f, 1}, 8));
    Casts::world = nullptr;
}

}  // namespace
}  // namespace vobrk
