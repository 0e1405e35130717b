// One of three players sleeps for so long that the others throw that player out and play on.
#include "tests/together/TogetherTest.h"

using namespace vobrk;

namespace {

struct Judge : Member {
    using Member::Member;
    void Decide() override {
        if (number == SharedParty::Invited) {
            own.isDone = own.isDone || (SceneName::IsLobby() && IsShown("离线过久被移出队伍"));
            return;
        }
        for (const char* button : {"headFrameBg2", "headFrameBg3", "kickOutBtn"}) TryPress(button);
        Member::Decide();
    }
};

struct ThrownOutTest : TogetherTest {
    std::unique_ptr<Member> Make(int number) override {
        return std::make_unique<Judge>(number, party, network.Port());
    }
};

TEST_F(ThrownOutTest, GoesHomeAndTheOthersPlayOn) {
    party.players = 3;
    party.hurry = "14000";
    service.isEverythingOpen = true;
    for (int number = 0; number < party.players; number++) Begin(number);
    const auto &host = members[SharedParty::Host], &sleeper = members[SharedParty::Invited];
    ASSERT_TRUE(Comes([&] { return *host.uid && *sleeper.uid; }));
    service.accounts.Befriend(host.uid, sleeper.uid, true);
    ASSERT_TRUE(AllAreIn(1));
    kill(processes[SharedParty::Invited], SIGSTOP);
    EXPECT_TRUE(Comes([&] { return host.room == 2; }));
    kill(processes[SharedParty::Invited], SIGCONT);
    EXPECT_TRUE(
        Comes([&] { return std::ranges::all_of(Players(), [](auto& one) { return one.isDone.load(); }); }));
    party.isOver = true;
    EXPECT_TRUE(Comes([&] { return processes.empty(); }));
    EXPECT_EQ(party.differing, 0);
}

}  // namespace
