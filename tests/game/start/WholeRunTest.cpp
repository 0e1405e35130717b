/*
 * Plays whole runs through the game's own screens, from the town over all maps to the results and
 * back to the lobby. Win holds the part that both tests share: it repeats one small step until the
 * run is won or lost, and then compares the rooms it went through with the run's row in the big
 * map table. One test goes in by the plain start dialog; the other takes a chapter as its
 * parameter, chooses factors where the chapter has them and also gathers logged errors. Win waits
 * for the run itself, but the test has to press its way into it first.
 */
#include "game/config/tables/BigMaps.h"
#include "game/panels/factors/FactorNotification.h"
#include "tests/game/start/EasyRun.h"

using namespace vobrk;

namespace {

// Runs as long as they are.
struct WholeRunTest : EasyRun {
    // Over all maps into the last room and home, looking at what is there to be seen.
    void Win(const std::string& pictures) {
        std::vector<std::pair<std::string, double>> rooms;  // and when they began
        std::set<std::string> seen;
        int ledOut = 0;  // of this level: by itself the hero may stand before a wall
        // The text is tested first, so a picture's name isn't used up before there is something to
        // see, and insert lets each name through just once.
        auto see = [&](const std::string& what, const char* text) {
            if (IsShown(text) && seen.insert(what).second) hand.Look(pictures + what);
        };
        // A lost run ends the wait as well, and needn't use up the 1800 seconds before it is
        // reported.
        auto isOver = [] { return IsShown("Victory!") || IsShown("Game Over!"); };
        EXPECT_TRUE(Comes(
            [&] {
                if (!IsInRun() || SceneLoader::IsLoading() || MyLockvaneManager::TrueTicks() < 1)
                    return false;
                // The level outgrows the list once per map: with one room noted, level 2 adds the
                // second, and later steps on level 2 add nothing.
                if (rooms.empty() || vobrk::Run().level > std::ssize(rooms))
                    rooms.emplace_back(SceneName::current(), Clock::Seconds());
                MakeEasy();
                StandWhereWanted();
                const BaseTrigger* gate = Gate();
                // The exchange stores this level and returns the one stored before, so the hero is
                // led out once per level. As the gate is tested first, a level whose gate isn't
                // there yet stays open for a later step.
                if (gate && std::exchange(ledOut, vobrk::Run().level) != vobrk::Run().level)
                    Enter(*gate);
                see(Text("-map{0}", vobrk::Run().level), "BeginGame");
                // A way, a reward, a card of the deck.
                if (!TryPress("BeginGame") && !TryPress("farme")) TryPress("激活");
                return isOver();
            },
            1800));
        for (size_t i = 0; i < rooms.size(); i++) {
            // The last room has no successor, so it lasts until now.
            const double end = i + 1 < rooms.size() ? rooms[i + 1].second : Clock::Seconds();
            printf("%-10s %5.1f s\n", rooms[i].first.c_str(), end - rooms[i].second);
        }
        if (!IsShown("Victory!")) hand.Look(pictures + "-stuck");
        // A fatal failure leaves only Win, so ChapterTest still compares its errors afterwards.
        ASSERT_TRUE(IsShown("Victory!")) << Ui::Dump();
        const LongBigMapConfigRow& run = *LongBigMapConfig::Instance->Get(vobrk::Run().specialMapRow);
        EXPECT_EQ(std::ssize(vobrk::Run().specialMapIntArray), run.Num);
        EXPECT_EQ(rooms.back().first, run.SceneName.back());
        // Each of the Num maps counts 5 levels, or 6 above difficulty 0, and the scenes of the row
        // come on top: Num 2 with one scene at difficulty 0 makes 5 * 2 + 1 = 11 rooms.
        const size_t layers = vobrk::Run().difficulty > 0 ? 6 : 5;
        EXPECT_EQ(rooms.size(), layers * run.Num + run.SceneName.size());

        Press("endBtn");
        hand.Wait(4);
        hand.Look(pictures + "-results");
        Press("结算战利品");
        hand.Wait(0.5);
        hand.Look(pictures + "-trophies");
        Press("返回主城");
        EXPECT_TRUE(Arrives("Lobby")) << Ui::Dump();
        hand.Wait(1);
        hand.Look(pictures + "-town");
    }
};

TEST_F(WholeRunTest, LeadsOverTwoMapsIntoTheLastRoomAndHome) {
    EnterTown();
    UIPanelManager::ShowPanel("GameStartNotification");
    Press("startBtn");
    ASSERT_TRUE(Arrives("Room"));
    ASSERT_TRUE(Comes([] { return MyLockvaneManager::TrueTicks() > 0; }, 1));
    Press("startBtn");
    Press("enterBtn");
    Win("whole1");
}

struct ChapterTest : WholeRunTest, testing::WithParamInterface<int> {
    // With three of them a run counts as one that went wrong, and its record is sent.
    std::vector<std::string> errors;
    // Declared after the errors it writes to, as a message may arrive as soon as the hook is set.
    const int hook = Log::AddHook([this](Log::Level level, const std::string& message) {
        const bool isCounted = level == Log::Level::Error && !message.starts_with("DEBUG_");
        // The list has no lock, so messages from other threads are left out.
        if (isCounted && MainThread::IsMain()) errors.push_back(message);
    });
    // The hook holds this object, so it must go before the list is destroyed.
    ~ChapterTest() override { Log::RemoveHook(hook); }

    void ChooseFactors(int count, const std::string& pictures) {
        UIPanelManager::ShowPanel("FactorNotification", false);
        hand.Wait(0.5);
        auto& panel = *UIPanelManager::GetPanel<FactorNotification>();
        // After each installed factor the search begins again at the first entry, as -1 becomes 0
        // by the loop's own step. Only count ends the loop, so the list has to offer that many
        // factors that can be installed.
        for (int i = 0; count > 0; i++) {
            Press(*panel.brilliance[i].Root()->GetComponent<Widget>());
            if (TryPress("installbtn")) count--, i = -1;
        }
        hand.Wait(1);
        hand.Look(pictures + "-factors");
        Press("closeBtn");
        hand.Wait(0.5);
    }
};

TEST_P(ChapterTest, IsPlayedToItsEnd) {
    const int chapter = GetParam();
    const std::string pictures = Text("whole{0}", chapter);
    service->isEverythingOpen = true;
    EnterTown();
    UIPanelManager::ShowPanel("GameStartNotification");
    Press(Text("ChapterItem{0}", chapter));
    hand.Wait(0.5);
    hand.Look(pictures + "-start");
    Press("startBtn");
    ASSERT_TRUE(Arrives("RoomFactor"));
    hand.Wait(1);
    hand.Look(pictures + "-camp");
    constexpr int last = 4;  // has no light factors, and one more question
    if (chapter < last) ChooseFactors(3, pictures);
    Press("startBtn");
    hand.Wait(0.5);
    hand.Look(pictures + "-entry");
    Press(chapter < last ? "enterBtn" : "levelBtn2");
    ASSERT_TRUE(Comes([] { return IsInRun() && !SceneLoader::IsLoading(); }, 20)) << Ui::Dump();
    EXPECT_TRUE(Shows("entergamebtn"));
    hand.Wait(0.5);
    hand.Look(pictures + "-dark");
    // Chapters 2 and 3 come with three dark factors, and chapter 4, where none were chosen above,
    // with four.
    EXPECT_EQ(vobrk::Run().darkFactor.size(), chapter < last ? 3 : 4);
    Press("entergamebtn");
    hand.Wait(3);
    hand.Look(pictures + "-begin");
    Win(pictures);
    EXPECT_THAT(errors, testing::IsEmpty());
}
// The test compares with its constant 4 to tell the last chapter, so a later chapter needs a
// change there, too.
INSTANTIATE_TEST_SUITE_P(Later, ChapterTest, testing::Values(2, 3, 4));

}  // namespace
