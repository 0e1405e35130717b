#include <gmock/gmock.h>

#include "engine/base/Clock.h"
#include "engine/platform/SaveFiles.h"
#include "game/lockstep/LockstepNotices.h"
#include "game/lockstep/SyncedData.h"
#include "tests/TestFolder.h"
#include "tests/service/Player.h"

using namespace vobrk;

namespace {

// The lockstep of a room, as its clients hear of it.
struct TicksTest : testing::Test {
    Clock::Lead clock;
    TestFolder folder;
    std::optional<Service> service;
    std::optional<Player> a, b;
    TicksTest() {
        SaveFiles::SetRoot(folder.path);
        LoadContent();
        service.emplace();
        a.emplace(*service);
        b.emplace(*service);
        a->Begin("aaa");
        b->Begin("bbb");
        for (Player* player : {&*a, &*b}) {
            player->Ask(OperationCode::JoinGame,
                        {{ParameterCode::RoomName, "r"},
                         {ParameterCode::JoinMode, static_cast<uint8_t>(JoinMode::CreateIfNotExists)},
                         {ParameterCode::PlayerTTL, 10000}});
        }
        NewScene("first");
    }

    void NewScene(const char* token) {
        a->Ask(OperationCode::SetProperties,
               {{ParameterCode::Properties, Hashtable{{"SyncedDataSceneName", token}, {"playTime", -1}}}});
        Heard(*a);
        Heard(*b);
    }
    static void Raise(Player& player, uint8_t code, const Bytes& message) {
        player.Ask(OperationCode::RaiseEvent, {{ParameterCode::Code, code}, {ParameterCode::Data, message}});
    }
    static void IsReady(Player& player, const char* token) {
        SyncedInfo ready;
        ready.sceneName = token;
        Raise(player, EventCode::SyncedGameStartCode, ready.Encode());
    }
    static void Press(Player& player, const char* token, int what) {
        SyncedData record(77, 0, token);  // who it is the service knows better
        record.inputData.AddInt(1, what);
        Raise(player, EventCode::SendCode, SyncedData::Encode({&record, 1}));
    }

    // The ticks that have come, each as "number: who does what (who is there)".
    static std::string Heard(Player& player) {
        player.Hear(0);
        std::string heard;
        for (const Packet& packet : std::exchange(player.heard, {})) {
            if (packet.code != EventCode::SendCode) continue;
            auto records = SyncedData::Decode(*packet.parameters.Find<Bytes>(ParameterCode::Data));
            heard += Text("{0}:", records[0].tick);
            for (auto& record : records)
                heard += Text(" {0}={1}", record.inputData.ownerID, record.inputData.GetInt(1));
            heard += Text(" ({0}) ", records[0].activePlayer);
        }
        return heard;
    }
};

TEST_F(TicksTest, BeginWithTheLastOneAndCarryWhatEachPlayerDidLast) {
    IsReady(*a, "first");
    IsReady(*a, "first");
    IsReady(*b, "an older one");
    Clock::Advance(1);
    EXPECT_EQ(Heard(*a), "");
    IsReady(*b, "first");
    EXPECT_EQ(Heard(*a), "0: 1=0 2=0 (3) ");
    Press(*b, "first", 5);
    Press(*b, "first", 6);
    Press(*a, "an older one", 7);
    Clock::Advance(0.041);
    EXPECT_EQ(Heard(*a), "1: 1=0 2=6 (3) 2: 1=0 2=0 (3) ");
    EXPECT_EQ(Heard(*b), "0: 1=0 2=0 (3) 1: 1=0 2=6 (3) 2: 1=0 2=0 (3) ");

    b->link.Close();  // the others' lockstep goes on counting on them
    Clock::Advance(0.02);
    EXPECT_EQ(Heard(*a), "3: 1=0 2=0 (1) ");

    NewScene("second");
    Clock::Advance(0.1);
    EXPECT_EQ(Heard(*a), "");
    IsReady(*a, "second");
    EXPECT_EQ(Heard(*a), "0: 1=0 2=0 (1) ");
}

TEST_F(TicksTest, NeedNotWaitForWhoLeavesInstead) {
    IsReady(*a, "first");
    EXPECT_EQ(Heard(*a), "");
    b->Ask(OperationCode::Leave);
    EXPECT_EQ(Heard(*a), "0: 1=0 2=0 (1) ");
}

}  // namespace
