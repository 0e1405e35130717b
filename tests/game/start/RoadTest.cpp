#include "game/account/UserDataManager.h"
#include "game/core/ReplayRecord.h"
#include "game/core/SceneName.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/UIPanelManager.h"
#include "tests/game/PlayedGame.h"
#include "tests/game/start/ShortRun.h"

using namespace vobrk;

namespace {

// From the town into a run and back.
struct RoadTest : PlayedGame {
    ~RoadTest() override { ReplayRecord::ClearRecordFlag(); }
};

TEST_F(RoadTest, LeadsIntoARunAndHomeAgainAsOftenAsOneLikes) {
    ASSERT_TRUE(EntersTown()) << Ui::Dump();
    for (int run = 1; run <= 3; run++) {
        SCOPED_TRACE(run);
        // The ranks that runs bring lead into another one.
        ShortenRun(UserDataManager::Instance()->hunterLevel < 3 ? "LongMapFirst" : "LongMap");
        hand.Wait(1);
        UIPanelManager::ShowPanel("GameStartNotification");
        hand.Wait(0.5);
        hand.Look("road-start");
        Press("startBtn");
        ASSERT_TRUE(Arrives("Room")) << Ui::Dump();
        ASSERT_TRUE(Comes([] { return MyLockvaneManager::TrueTicks() > 0; }, 1));
        Press("startBtn");
        Press("enterBtn");
        ASSERT_TRUE(Comes([] { return SceneName::current().starts_with("Short"); })) << Ui::Dump();
        ASSERT_TRUE(Comes([&] { return TryPress("宝藏"); }, 120)) << Ui::Dump();
        Press("BeginGame");
        ASSERT_TRUE(Comes([&] { return TryPress("endBtn"); }, 240)) << SceneName::current() << Ui::Dump();
        hand.Look("road-results");
        Press("结算战利品");
        hand.Look("road-trophies");
        Press("返回主城");
        ASSERT_TRUE(Arrives("Lobby")) << Ui::Dump();
        ASSERT_TRUE(Comes([] { return MyLockvaneManager::TrueTicks() > 0; }, 2));
        hand.Look("road-town");
    }
}

}  // namespace
