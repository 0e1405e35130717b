#include "game/panels/start/GameStartNotification.h"
#include "game/run/RoomCustomDataManager.h"
#include "tests/game/PlayedGame.h"

using namespace vobrk;

namespace {

// From the town towards a run, and back before it begins.
struct WayInTest : PlayedGame {
    void SetUp() override {
        PlayedGame::SetUp();
        service->isEverythingOpen = true;
        ASSERT_TRUE(EntersTown()) << Ui::Dump();
        hand.Wait(1);
    }
    void Open() {
        UIPanelManager::ShowPanel("GameStartNotification");
        hand.Wait(0.5);
    }
};

TEST_F(WayInTest, EachChapterHasItsRoomAndTheWayBackIsAlwaysOpen) {
    Open();
    Press("closeBtn");
    hand.Wait(0.5);
    EXPECT_FALSE(IsShown("chapterNameText"));
    for (int chapter = 1; chapter <= 4; chapter++) {
        SCOPED_TRACE(chapter);
        Open();
        Press(Text("ChapterItem{0}", chapter));
        hand.Wait(0.5);
        hand.Look(Text("way-chapter{0}", chapter));
        Press("startBtn");
        ASSERT_TRUE(Arrives(chapter == 1 ? "Room" : "RoomFactor")) << Ui::Dump();
        EXPECT_EQ(RoomCustomDataManager::Instance()->difficulty, chapter - 1);
        hand.Wait(1);
        Press("startBtn");
        hand.Wait(0.5);
        hand.Look(Text("way-entry{0}", chapter));
        Press("closeBtn");
        hand.Wait(0.5);
        Press("backBtn");
        ASSERT_TRUE(Arrives("Lobby")) << Ui::Dump();
        hand.Wait(1);
    }
}

TEST_F(WayInTest, ModesLeadSomewhereOrSayWhyNotAndTheWayBackIsAlwaysOpen) {
    for (const char* group : {"dailyBtn", "weeklyBtn", "activityBtn"}) {
        for (int mode = 0; mode < 3; mode++) {
            SCOPED_TRACE(Text("{0} {1}", group, mode));
            Open();
            if (TryPress(group)) hand.Wait(0.5);
            auto& modes = UIPanelManager::GetPanel<GameStartNotification>()->gamePlayItemArray;
            if (mode < modes.Count() && hand.Press(*modes[mode].btn)) hand.Wait(1);
            hand.Look(Text("way-{0}-{1}", group, mode));
            const auto isBack = [&] {
                if (SceneLoader::IsLoading()) return false;
                if (SceneName::IsLobby() && !IsShown("closeBtn")) return true;
                return !TryPress("closeBtn") && !TryPress("btnClose") && !TryPress("gamePlayCloseBtn") &&
                       TryPress("backBtn") && false;
            };
            ASSERT_TRUE(Comes(isBack)) << Ui::Dump();
            hand.Wait(0.5);
        }
    }
    EXPECT_FALSE(IsShown("chapterNameText"));
}

}  // namespace
