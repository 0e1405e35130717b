#include "game/start/LoneRun.h"

#include "engine/view/Input.h"
#include "game/online/QuillonNetwork.h"
#include "game/run/RoomCustomDataManager.h"
#include "tests/game/PlayedGame.h"

using namespace vobrk;

namespace {

// Straight into the last room, without the way there.
struct LoneRunTest : PlayedGame {
    void Begin(bool isAuto) {
        SceneLoader::On().beforeLoad.Add(
            Listener<>([] { RoomCustomDataManager::Instance()->randomSeed = 1; }));  // a fight like the last
        LoneRun{.room = "Den", .hero = "Old", .isAuto = isAuto}.Begin();
        EXPECT_TRUE(Arrives("Den"));
    }
};

TEST_F(LoneRunTest, IsWonByAHeroOnAutomatic) {
    Begin(true);
    EXPECT_TRUE(Comes([] { return IsShown("胜利"); }, 300));
}

TEST_F(LoneRunTest, IsLostByWhoDoesNothingAndBeginsAgain) {
    Begin(false);
    EXPECT_TRUE(Comes([] { return IsShown("失败"); }, 300));
    hand.Key(Key::Enter);
    EXPECT_TRUE(Comes([] { return !IsShown("失败") && IsShown("生命 8/8"); }));
}

}  // namespace
