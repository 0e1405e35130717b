#include "game/core/SceneName.h"
#include "game/ui/UIPanelManager.h"
#include "tests/game/start/EasyRun.h"

using namespace vobrk;

namespace {

struct SeasonRunTest : EasyRun {};

// From the season's window into the first of its maps.
TEST_F(SeasonRunTest, BeginsOnOneOfItsMapsForAFreeEntry) {
    constexpr int freeEntries = 2107;
    EnterTown();
    const std::string uid = QuillonNetwork::player().UserId;
    auto left = [&] { return service->accounts.Balance(uid, freeEntries); };
    ASSERT_TRUE(Comes([&] { return left() == 3; }, 70));  // they come by themselves
    hand.Wait(1);
    UIPanelManager::ShowPanel("SeasonAdventureNotification", 0);
    hand.Wait(1);
    UIPanelManager::HidePanel("SeasonStoryNotification");
    hand.Wait(1);
    Press("enterBtn");
    ASSERT_TRUE(Comes([] { return SceneName::IsRoomScene(); }, 20)) << Ui::Dump();
    hand.Wait(2);
    Press("startBtn");
    ASSERT_TRUE(Comes([] { return SceneName::IsSeason(); }, 20)) << Ui::Dump();
    hand.Wait(3);
    hand.Look("season-run");
    EXPECT_EQ(left(), 2);
}

}  // namespace
