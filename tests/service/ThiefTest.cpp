// What a client gets that lies.
#include <gmock/gmock.h>

#include "engine/base/Clock.h"
#include "engine/platform/SaveFiles.h"
#include "game/protocol/messages/RoomMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "service/AccountSnapshot.h"
#include "tests/TestFolder.h"
#include "tests/service/Player.h"
#include "tests/service/RestoredTables.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

struct ThiefTest : testing::Test {
    TestFolder folder;
    RestoredTables tables;
    int64_t now = 1'700'000'000'000;
    std::optional<Service> service;
    std::optional<Player> thief;
    ThiefTest() {
        SaveFiles::SetRoot(folder.path);
        LoadContent();
        service.emplace(ServiceSettings{.now = [this] { return now; }});
        thief.emplace(*service);
        thief->Begin("thief");
    }
};

// Everything in an account is read again and again.
TEST_F(ThiefTest, MadeUpModesAndResultsLeaveNothingInTheAccount) {
    C2S_ResendCount all;
    for (int i = 0; i < 5000; i++) {
        C2S_Count& run = all.countArray.emplace_back();
        run.roomId = Text("run {0}", i);
        run.gameType = i;
        run.passCountConfig = Text("kind {0}", i);
        if (all.countArray.size() < 100) continue;
        thief->Tell(all);
        all.countArray.clear();
    }
    const S2C_Login account = Snapshot(*service, thief->uid);
    EXPECT_EQ(account.processDataArray.size(), 12u);
    EXPECT_TRUE(account.passedCountConfig.empty());
    service->accounts.Befriend(thief->uid, thief->uid, true);
    const double start = Clock::Seconds();
    thief->Ask(OperationCode::FindFriends,
               {{ParameterCode::FindFriendsRequestList, std::vector<std::string>(500, thief->uid)}});
    std::printf("500 times the state of one account: %.0f ms\n", (Clock::Seconds() - start) * 1000);
    EXPECT_EQ(thief->Hear(OperationCode::FindFriends)->parameters[CustomParameterCode::UserList],
              Value(std::vector<std::string>{thief->uid}));
}

TEST_F(ThiefTest, RoomsOfOthersCantBeFound) {
    Player host(*service);
    host.Begin("host");
    host.Join("private", JoinMode::CreateIfNotExists);
    thief->Ask(OperationCode::FindFriends,
               {{ParameterCode::FindFriendsRequestList, std::vector<std::string>{host.uid}}});
    EXPECT_EQ(
        thief->Hear(OperationCode::FindFriends)->parameters[ParameterCode::FindFriendsResponseRoomIdList],
        Value(std::vector<std::string>()));

    const std::string code = service->FindRoom("private")->code;
    auto attempt = [&](const std::string& guess) {
        C2S_JoinRoom request;
        request.roomCode = guess;
        thief->Tell(request);
        return int{thief->Told<S2C_JoinRoom>().rtCode};
    };
    for (int i = 0; i < 19; i++) attempt(std::to_string(i));
    EXPECT_EQ(attempt(code), 2001);
    EXPECT_EQ(attempt("19"), 4004);
    EXPECT_EQ(attempt(code), 4004);
    now += 60'000;
    EXPECT_EQ(attempt(code), 2001);
}

}  // namespace
