#include "game/battle/entity/PropertyHolder.h"

#include "game/lockstep/Neighbours.h"
#include "game/session/records/SaveRecordManager.h"
#include "game/session/records/UploadRecordManager.h"
#include "tests/game/session/SessionTest.h"

using namespace vobrk;

namespace {

struct DesyncReportTest : SessionTest {
    // What a client leaves in its run's record when its slime's health is another one than the others'.
    std::string Report(int health) {
        run->roomName = Text("client{0}", health);
        UploadRecordManager::AddRoomName(run->roomName, "u1");
        ReplayRecord::IsSaveRecord = true;
        Enter("Last");
        PropertyHolder& slime = Spawn({3, 0});
        ReplayRecord::replayMode = ReplayMode::NO_REPLAY;  // as with others
        neighbours->onCheck(400);
        neighbours->onCheck(800);
        slime.health->SetCurHP(health);
        neighbours->onCheck(1200);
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
        return SaveFiles::Load(SaveRecordManager::GetRecordPath(run->roomName) + "_Info").value();
    }
};

// The lines of one that the other doesn't have.
std::vector<std::string> Difference(const std::string& one, const std::string& other) {
    std::vector<std::string> lines;
    const std::vector<std::string> others = Split(other, '\n');
    for (const std::string& line : Split(one, '\n')) {
        if (std::ranges::find(others, line) == others.end()) lines.push_back(line);
    }
    return lines;
}

TEST_F(DesyncReportTest, ThoseOfTwoClientsShowObjectAndFieldThatDiffer) {
    const std::string one = Report(9), other = Report(8);
    EXPECT_THAT(one, testing::HasSubstr("PropertyConfig|"));
    EXPECT_THAT(one, testing::HasSubstr("\n1203|2|theirs|ours\n--\nworld at tick 800\n"));
    EXPECT_EQ(one.find("world at tick 1200\n"), one.rfind("world at tick 1200\n"));  // told once
    const auto lines = Difference(one, other);
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_THAT(lines[0], testing::StartsWith("^^Slime"));
    EXPECT_THAT(lines[0], testing::HasSubstr(" health=9 "));
}

}  // namespace
