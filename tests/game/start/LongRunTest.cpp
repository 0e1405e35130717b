#include "game/config/GameType.h"
#include "game/level/flow/TriggerManager.h"
#include "game/ui/UIPanelManager.h"
#include "tests/game/start/PlayedRun.h"
#include "tests/game/start/ShortRun.h"

using namespace vobrk;

namespace {

struct LongRunTest : PlayedRun {
    void Begin(const std::function<void()>& change = nullptr) {
        PlayedRun::Begin({.room = "Camp", .hero = "Old"});
        if (change) change();
        vobrk::Run().gameType = GameType::LongMap;
        vobrk::Run().SetScene("LongMapFirst", true);
        EXPECT_TRUE(Arrives(vobrk::Run().curScene));
        hand.Wait(2);
    }
    void ReachMap() {
        MyLockvaneManager::EnterTick(
            [] { TriggerManager::instance()->ChangeScene(nullptr, ChangeSceneType::AutoChangeScene); });
        EXPECT_TRUE(Shows("点击发光的地点"));
        hand.Wait(0.5);
    }
};

TEST_F(LongRunTest, GoesWhereItsPlayerPointsAndEndsBehindTheFinalRoom) {
    Begin([] { ShortenRun("LongMapFirst"); });
    EXPECT_TRUE(Shows("点击发光的地点"));
    hand.Wait(0.5);
    Press("战斗");  // where they stand
    EXPECT_TRUE(Shows("现在去不了那里"));
    Press("宝藏");
    EXPECT_TRUE(Shows("ShortC"));
    Press("BeginGame");
    EXPECT_TRUE(Arrives("ShortC"));
    EXPECT_TRUE(Arrives("ShortEnd"));
    EXPECT_EQ(vobrk::Run().level, 3);
    EXPECT_TRUE(Comes([] { return IsShown("胜利"); }));
}

TEST_F(LongRunTest, LeadsThroughOneRoomTwiceWhenThereIsNoOther) {
    Begin([] {
        ShortenRun("LongMapFirst");
        LoadRows<BigMapConfig>({{{"ID", "BigMapFirst0"}, {"SceneName", "ShortA"}, {"Probability", "1000"}},
                                {{"ID", "BigMapFirst2"}, {"SceneName", "ShortA"}, {"Probability", "1000"}}});
    });
    Press("宝藏");
    Press("BeginGame");
    EXPECT_TRUE(Arrives("ShortEnd"));
    EXPECT_EQ(vobrk::Run().level, 3);
}

TEST_F(LongRunTest, ShowsTheMapBetweenLevelsAndDuringThem) {
    Begin();
    UIPanelManager::ShowPanel("NewBigMapNotification", true);
    hand.Wait(0.5);
    hand.Look("map-seen");
    const int tick = LockvaneManager::Ticks();
    hand.Wait(0.5);
    EXPECT_EQ(LockvaneManager::Ticks(), tick);
    Press("CloseBtn");
    EXPECT_TRUE(Comes([] { return !IsShown("猎人小道"); }));
    ReachMap();
    hand.Look("map");
    PressChat();
    Press("inputField");
    hand.Type("left?");
    hand.Key(Key::Enter);
    EXPECT_TRUE(Shows("contentText \"left?\""));
    hand.Look("map-chat");
    PressChat();
    Press("宝藏");
    EXPECT_TRUE(Shows("利齿回廊"));
    hand.Wait(1);
    hand.Look("map-picked");

    // Nobody sets out: chance does, once.
    EXPECT_TRUE(Comes([] { return vobrk::Run().level == 2; }, 70));
    EXPECT_TRUE(Arrives(vobrk::Run().curScene));
    EXPECT_EQ(vobrk::Run().bigMapPathIndex, 2);
    EXPECT_EQ(vobrk::Run().curposIndex.size(), 2u);
}

}  // namespace
