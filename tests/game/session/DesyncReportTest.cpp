#include "game/session/records/DesyncReport.h"

#include "game/lockstep/Neighbours.h"
#include "game/session/records/WorldText.h"
#include "tests/game/session/SessionTest.h"

using namespace vobrk;

namespace {

struct DesyncReportTest : SessionTest {
    // The lines of one that the other doesn't have.
    static std::vector<std::string> Difference(const std::string& one, const std::string& other) {
        std::vector<std::string> lines;
        const std::vector<std::string> others = Split(other, '\n');
        for (const std::string& line : Split(one, '\n')) {
            if (std::ranges::find(others, line) == others.end()) lines.push_back(line);
        }
        return lines;
    }
};

TEST_F(DesyncReportTest, ShowsObjectAndFieldThatDiffer) {
    Enter("Last");
    PropertyHolder& slime = Spawn({3, 0});
    const std::string before = WorldText();
    slime.health->SetCurHP(9);
    const auto lines = Difference(WorldText(), before);
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_THAT(lines[0], testing::StartsWith(slime.Owner()->name));
    EXPECT_THAT(lines[0], testing::HasSubstr(" health=9 "));
}

TEST_F(DesyncReportTest, TellsOnceOfTheTablesAndOfTheLastTwoWorlds) {
    std::vector<std::string> kept;
    *DesyncReport::keep = [&](const std::string&, const std::string& text, bool) { kept.push_back(text); };
    Enter("Last");
    ReplayRecord::replayMode = ReplayMode::NO_REPLAY;  // as with others
    for (int tick : {400, 800, 1200}) neighbours->onCheck(tick);
    SyncedInfo own, other;
    other.playerId = 2;
    other.checksum = "theirs";
    own.checksum = "ours";
    auto& events = EventDispatcher::Instance();
    for (int i = 0; i < 2; i++) {
        events.Dispatcher(EventName::GameEvent::OnChecksumReceived, 1203, other, own);
        events.Dispatcher(EventName::GameEvent::OnNOK, 1203, other, own);
    }
    ReplayRecord::replayMode = ReplayMode::SINGLE_PLAYER;
    ASSERT_EQ(kept.size(), 2u);
    EXPECT_THAT(kept[0], testing::HasSubstr("PropertyConfig|"));
    EXPECT_THAT(kept[1], testing::StartsWith("1203|2|theirs|ours\n--\nworld at tick 800\n"));
    EXPECT_THAT(kept[1], testing::HasSubstr("\n--\nworld at tick 1200\n"));
}

}  // namespace
