/*
 * Follows one arc movement through its states, from the waiting time through the half-way point to
 * the end.
 */
#include "game/core/SlerpHelper.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace vobrk;

namespace {

TEST(SlerpHelperTest, MovesAlongTheArcAndEndsOnce) {
    SlerpHelper helper;
    int updates = 0, ends = 0;
    // A quarter of a circle around (0, 0): the chord's middle is (1, 1), the centre √2 to its left.
    helper.Init(
        {2, 0}, {0, 2}, 2, std::sqrt(2.0f), 0.5f, [&](Vector2) { updates++; }, [&] { ends++; });
    EXPECT_EQ(helper.Update(0.25f), SlerpHelper::State::Waiting);
    EXPECT_EQ(helper.curValue, (Vector2{2, 0}));
    // 1.5 seconds have passed, 0.5 of them waiting, so 1 of 2 seconds is done and the point is at
    // 45 degrees.
    EXPECT_EQ(helper.Update(1.25f), SlerpHelper::State::Running);
    EXPECT_NEAR(helper.curValue.x, std::sqrt(2.0f), 1e-5);
    EXPECT_NEAR(helper.curValue.y, std::sqrt(2.0f), 1e-5);
    EXPECT_EQ(helper.Update(1), SlerpHelper::State::Finish);
    // Updating a finished movement is allowed, but must call neither callback again.
    EXPECT_EQ(helper.Update(1), SlerpHelper::State::Finish);
    EXPECT_NEAR(helper.curValue.y, 2, 1e-5);
    EXPECT_EQ(updates, 2);
    EXPECT_EQ(ends, 1);
}

}  // namespace
