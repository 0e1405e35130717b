#include "engine/world/SerializeData.h"
#include "game/core/ReplayRecord.h"
#include "game/core/SerializeDataKey.h"
#include "game/run/RoomCustomDataManager.h"
#include "tests/game/HealHero.h"
#include "tests/game/PlayedGame.h"

using namespace vobrk;

namespace {

// A new player's first run, as long as it is. The hero fights by itself, and is healed like a developer's.
struct WholeRunTest : PlayedGame {
    ~WholeRunTest() override { ReplayRecord::ClearRecordFlag(); }

    static bool IsInRun() { return !SceneName::IsRoomScene() && !SceneName::IsLobby() && !SceneName::IsMain(); }
    static void FightByItself() {
        if (IsInRun())
            SceneSerializeData::Instance()->SetValue(SerializeDataKey::AIAutoKey, "OfflinePlayerAITree");
    }
};

TEST_F(WholeRunTest, LeadsOverTwoMapsIntoTheLastRoomAndHome) {
    ASSERT_TRUE(EntersTown()) << Ui::Dump();
    hand.Wait(1);
    SceneLoader::On().afterLoad.Add(Listener<>([] { FightByItself(); }));
    UIPanelManager::ShowPanel("GameStartNotification");
    Press("startBtn");
    ASSERT_TRUE(Arrives("Room"));
    ASSERT_TRUE(Comes([] { return MyLockvaneManager::TrueTicks() > 0; }, 1));
    Press("startBtn");
    Press("enterBtn");

    std::vector<std::pair<std::string, double>> rooms;  // and when they began
    const bool isWon = Comes(
        [&] {
            if (!IsInRun() || SceneLoader::IsLoading()) return false;
            if (rooms.empty() || RoomCustomDataManager::Instance()->level > std::ssize(rooms))
                rooms.emplace_back(SceneName::current(), Clock::Seconds());
            HealHero();
            // A way, a reward, a card of the deck: as fast as this, its panel may come again with nothing to do.
            if (!TryPress("BeginGame") && !TryPress("farme") && !TryPress("激活") && IsShown("激活卡牌"))
                TryPress("closeBtn");
            return rooms.back().first == "Final_Hall" && IsShown("Victory!");
        },
        1200);
    for (size_t i = 0; i < rooms.size(); i++) {
        const double end = i + 1 < rooms.size() ? rooms[i + 1].second : Clock::Seconds();
        printf("%-10s %5.1f s\n", rooms[i].first.c_str(), end - rooms[i].second);
    }
    ASSERT_TRUE(isWon) << Ui::Dump();
    EXPECT_EQ(rooms.size(), 11u);
    Press("endBtn");
    Press("结算战利品");
    Press("返回主城");
    EXPECT_TRUE(Arrives("Lobby")) << Ui::Dump();
}

}  // namespace
