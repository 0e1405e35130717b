#include "game/account/connection/TutorialMenuMgr.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/core/ReplayRecord.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/run/GameType.h"
#include "tests/game/PlayedGame.h"

using namespace vobrk;

namespace {

// Where the players of a room wait for their run.
struct GatheringTest : PlayedGame {
    void SetUp() override {
        PlayedGame::SetUp();
        ASSERT_TRUE(EntersTown()) << Ui::Dump();
        hand.Wait(1);
    }
    ~GatheringTest() override { ReplayRecord::ClearRecordFlag(); }
};

TEST_F(GatheringTest, LivesAtOnceForWhoIsAlone) {
    TutorialMenuMgr::Instance()->JoinOrCreateRoomInLobbyScene(GameType::LongMap, 0, "");
    ASSERT_TRUE(Arrives("Room"));
    EXPECT_TRUE(Comes([] { return MyLockvaneManager::TrueTicks() > 0; }, 0.5));
    const int before = LockvaneManager::Ticks();
    hand.Wait(10);
    EXPECT_NEAR(LockvaneManager::Ticks() - before, 10'000 / LockvaneManager::DeltaMilliTime(), 5);
}

}  // namespace
