/*
 * Plays the part of the window system and the frame clock for Input: the tests hand it raw touch,
 * mouse and key events, call NextFrame between frames and read back what a game would see. The
 * state sits behind static calls, so events add up within a test, and the fixture ends it
 * afterwards.
 */
#include "engine/view/Input.h"

#include <gtest/gtest.h>

#include "engine/base/Kept.h"
#include "engine/base/Routine.h"

namespace vobrk {
namespace {

struct InputTest : testing::Test {
    // Without this, a finger or key left down by one test would still be down in the next.
    ~InputTest() override { KeptBase::End(Lifetime::Process); }
};

TEST_F(InputTest, ATapBetweenTwoFramesIsSeenToBeginAndToEnd) {
    Input::NextFrame();
    Input::OnTouch(7, TouchPhase::Began, {1, 2});
    // Both events fall in one frame, so the end is held back until the next; otherwise a quick tap
    // would never show as Began.
    Input::OnTouch(7, TouchPhase::Ended, {3, 2});
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Began);

    Input::NextFrame();
    Input::OnTouch(7, TouchPhase::Began, {9, 9});  // the same finger again
    ASSERT_EQ(Input::Touches().size(), 2u);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Ended);
    EXPECT_EQ(Input::Touches()[0].place, (Vector2{3, 2}));
    EXPECT_EQ(Input::Touches()[1].phase, TouchPhase::Began);

    Input::NextFrame();
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Held);
}

TEST_F(InputTest, TheLeftMouseButtonIsAFinger) {
    Input::OnMouseMove({5, 5});
    EXPECT_TRUE(Input::Touches().empty());
    Input::OnMouseButton(1, true);
    Input::NextFrame();
    Input::OnMouseMove({6, 5});
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].finger, Input::MouseFinger);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Moved);
    EXPECT_EQ(Input::Touches()[0].began, (Vector2{5, 5}));
    Input::OnMouseButton(1, false);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Ended);
    Input::NextFrame();
    EXPECT_TRUE(Input::Touches().empty());
}

TEST_F(InputTest, AHeldKeyIsPressedOnceButTypesAgainAndAgain) {
    Input::OnKey('w', true);
    EXPECT_TRUE(Input::IsPressed('w'));
    Input::NextFrame();
    Input::OnKey('w', true);
    EXPECT_FALSE(Input::IsPressed('w'));
    EXPECT_EQ(Input::Keystrokes().size(), 1u);
    // After a release the next key-down counts as a press again, even within the same frame.
    Input::OnKey('w', false);
    Input::OnKey('w', true);
    EXPECT_TRUE(Input::IsPressed('w'));
}

TEST_F(InputTest, NothingStaysHeldWhenTheWindowLosesTheKeyboard) {
    Input::OnKey('w', true);
    Input::OnMouseButton(1, true);
    Input::NextFrame();
    EXPECT_TRUE(Input::IsHeld('w'));
    EXPECT_FALSE(Input::IsPressed('w'));
    Input::ReleaseAll();
    EXPECT_FALSE(Input::IsHeld('w'));
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Ended);
}

}  // namespace
}  // namespace vobrk
