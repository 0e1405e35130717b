// Four games, each in a process of its own, find each other and play a run together over a bad network. One
// game is killed and comes back, and the leader leaves.
//     VOBRK_TOGETHER=1 build/release/together     plays the run to its end, for ten minutes
//     VOBRK_TOWER=1 build/release/together        climbs the tower instead
#include "tests/together/TogetherTest.h"

using namespace vobrk;

namespace {

TEST_F(TogetherTest, FourMeetAndPlayARunOverABadNetwork) {
    party.isWhole = std::getenv("VOBRK_TOGETHER");
    if (std::getenv("VOBRK_TOWER")) party.gameType = GameType::Tower;
    const double inFirstRoom = party.isWhole ? 180 : 4;  // seconds
    party.firstRoom = party.isWhole ? inFirstRoom + 20 : 0;
    service.isEverythingOpen = true;
    for (int number = 0; number < SharedParty::size; number++) Begin(number);
    const auto &host = members[SharedParty::Host], &invited = members[SharedParty::Invited];
    ASSERT_TRUE(Comes([&] { return *host.uid && *invited.uid; }));
    service.accounts.Befriend(host.uid, invited.uid, true);

    ASSERT_TRUE(AllAreIn(1));
    MeasureTraffic();
    ASSERT_TRUE(AllAreIn(1, inFirstRoom));
    Kill(SharedParty::ByCode);
    Begin(SharedParty::ByCode, true);
    const double& backAfter = members[SharedParty::ByCode].backAfter;
    ASSERT_TRUE(Comes([&] { return backAfter > 0; }));
    ASSERT_TRUE(AllAreIn(2));
    if (party.isWhole) Sleep(SharedParty::Host);
    party.mayHostLeave = true;
    ASSERT_TRUE(
        Comes([&] { return std::ranges::all_of(members, [](auto& one) { return one.isDone.load(); }); }));
    party.isOver = true;
    EXPECT_TRUE(Comes([&] { return processes.empty(); }));

    for (auto& one : members) {
        const Moment& stall = one.longestStall;
        std::printf(
            "%s: room %d, %d checks, longest stall %.2f s, besides %.2f s without a processor and %.2f s in "
            "which the "
            "service had none\n",
            one.uid, one.room.load(), one.checks, stall.Fair(), stall.waited, stall.serviceWaited);
        EXPECT_EQ(one.differences, 0);
        EXPECT_LT(stall.Fair(), 1);
    }
    std::printf("%d worlds compared\nback %.1f s after the start of a new process\n", party.compared.load(),
                backAfter);
    std::printf("longest turn of the service: %.3f s\n", longestTurn);
    EXPECT_GT(party.compared, 20);
    EXPECT_EQ(party.differing, 0);
    EXPECT_LT(backAfter, 15);
}

}  // namespace
