#include "game/panels/season/SeasonAdventureNotification.h"
#include "tests/every_panel/ServedTest.h"

using namespace vobrk;

namespace {

using Window = SeasonAdventureNotification;

// The season, from its window to what an account has of it, with the service behind it.
struct SeasonTest : ServedTest {};

TEST_F(SeasonTest, Looks) {
    Enter();
    Open<Window>(0);
    hand.Look("season-enter");
}

}  // namespace
