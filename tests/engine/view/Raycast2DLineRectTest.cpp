#include "engine/view/Raycast2DLineRect.h"

#include <gtest/gtest.h>

using namespace vobrk;

TEST(Raycast2DLineRectTest, FindsWhereASegmentEntersAndLeaves) {
    const Rect unit = {0, 0, 1, 1};
    const struct {
        Vector2 begin, end;
        bool hit;
        float entry, exit;
    } cases[] = {
        {{0.25f, 0.5f}, {0.75f, 0.5f}, true, 0, 1},       // all inside
        {{-1, 0.5f}, {2, 0.5f}, true, 1 / 3.f, 2 / 3.f},  // through
        {{0.5f, 0.5f}, {0.5f, 2.5f}, true, 0, 0.25f},     // out at the top
        {{0.5f, -1}, {0.5f, 0}, true, 1, 1},              // ends on a side
        {{-2, 2}, {0.5f, -2}, false, 0, 0},               // past the corner
        {{-1, 2}, {2, 2}, false, 0, 0},                   // above
        {{2, 0.5f}, {2, 0.5f}, false, 0, 0},              // a point outside
    };
    for (const auto& [begin, end, hit, entry, exit] : cases) {
        const LineRectResult result = Raycast2DLineRect::RaycastLineRect(begin, end, unit);
        ASSERT_EQ(result.HaveHit(), hit) << begin.x << " " << begin.y;
        if (!hit) continue;
        EXPECT_FLOAT_EQ(result.t_entry, entry);
        EXPECT_FLOAT_EQ(result.t_exit, exit);
    }
}
