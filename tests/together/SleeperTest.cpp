// The leader's device falls asleep while both players choose their way. The other player goes on, and the
// leader catches up.
#include "tests/together/TogetherTest.h"

using namespace vobrk;

namespace {

struct Dreamer : Member {
    using Member::Member;
    void Decide() override {
        if (number != SharedParty::Host || Room() > 1) Member::Decide();
    }
};

struct SleeperTest : TogetherTest {
    std::unique_ptr<Member> Make(int number) override {
        return std::make_unique<Dreamer>(number, party, network.Port());
    }
};

TEST_F(SleeperTest, ComesAfterTheOther) {
    const auto &host = members[SharedParty::Host], &guest = members[SharedParty::Invited];
    party.hurried = 2;
    party.hurry = "4000";
    ASSERT_TRUE(BeginFriends());
    ASSERT_TRUE(AllAreIn(1, 5));
    kill(processes[SharedParty::Host], SIGSTOP);
    EXPECT_TRUE(Comes([&] { return guest.room == 2 && guest.ticks > 20; }));
    EXPECT_EQ(host.room, 1);
    kill(processes[SharedParty::Host], SIGCONT);
    const int compared = party.compared;
    EXPECT_TRUE(AllAreIn(3, 2));
    EXPECT_TRUE(Comes([&] { return party.compared > compared + 3; }));
    party.isOver = true;
    EXPECT_TRUE(Comes([&] { return processes.empty(); }));
    EXPECT_EQ(party.differing, 0);
}

}  // namespace
