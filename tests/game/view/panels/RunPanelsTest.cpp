#include "tests/game/PanelWalk.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

struct RunPanelsTest : AccountFixture {};

TEST_F(RunPanelsTest, AllOpenRunAndLeaveNothingBehind) { PanelWalk().Run(); }

}  // namespace
