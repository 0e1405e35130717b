#include "tests/game/PanelWalk.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

struct DeveloperPanelsTest : AccountFixture {};

TEST_F(DeveloperPanelsTest, EachCanBeOpenedAndLeavesNothingBehind) { PanelWalk().Run(); }

}  // namespace
