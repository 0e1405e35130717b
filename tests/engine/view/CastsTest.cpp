#include "engine/view/Casts.h"

#include <gtest/gtest.h>

#include "engine/sim/bodies/PhysicsWorld.h"

namespace vobrk {
namespace {

TEST(Casts, FindWhatStandsInTheWay) {
    EXPECT_FALSE(Casts::OverlapBox({5, 0}, {1, 1}, ~0));
    static PhysicsWorld world{LvVector2()};
    Body& wall = world.AddBody(Shape::Box({1, 1}), BodyKind::Static);
    wall.SetLvPosition({5, 0});
    wall.SetLayer(3);
    Casts::world = []() -> const PhysicsWorld* { return &world; };
    EXPECT_TRUE(Casts::OverlapBox({2, 0}, {4.1f, 1}, 8));
    EXPECT_FALSE(Casts::OverlapBox({2, 0}, {3.9f, 1}, 8));
    EXPECT_FALSE(Casts::OverlapBox({2, 0}, {4.1f, 1}, 4));
    Casts::world = nullptr;
}

}  // namespace
}  // namespace vobrk
