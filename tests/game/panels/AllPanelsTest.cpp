#include "tests/game/PanelWalk.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

struct AllPanelsTest : AccountFixture {};

TEST_F(AllPanelsTest, OpenRunAndLeaveNothingBehind) {
    PanelWalk walk;
    walk.Run();
    walk.RunLayouts();
}

}  // namespace
