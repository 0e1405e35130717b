// Four games, each in a process of its own, find each other and play a run together over a bad network. One
// is killed and comes back; the one who leads falls asleep, comes back as well, and leaves.
//     VOBRK_TOGETHER=1 build/release/together     plays the run to its end: a quarter of an hour
#include <sys/mman.h>
#include <sys/wait.h>

#include <csignal>

#include "service/Content.h"
#include "service/udp/UdpFrontEnd.h"
#include "tests/together/BadNetwork.h"
#include "tests/together/Member.h"

using namespace vobrk;

namespace {

struct TogetherTest : testing::Test {
    TestFolder folder;
    Party& party = *static_cast<Party*>(
        mmap(nullptr, sizeof(Party), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));

    TogetherTest() {
        SaveFiles::SetRoot(folder.path);
        LoadContent();
    }
    pid_t Begin(int number, int port, bool isBack = false) {
        std::fflush(nullptr);
        const pid_t process = fork();
        if (process != 0) return process;
        const std::string home = folder.path / std::to_string(number);
        std::filesystem::create_directories(home);
        setenv("TMPDIR", home.c_str(), 1);
        int result = 0;
        try {
            Member(number, party, port).Play(home, isBack);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
            result = 1;
        }
        std::fflush(nullptr);
        _exit(result);
    }
};

TEST_F(TogetherTest, FourMeetAndPlayARunOverABadNetwork) {
    party.isWhole = std::getenv("VOBRK_TOGETHER");
    const double killAfter = party.isWhole ? 180 : 5;  // seconds in the first room
    party.firstRoom = party.isWhole ? killAfter + 20 : 0;

    Service service;
    service.isEverythingOpen = true;
    UdpFrontEnd clients(service, "127.0.0.1", 0);
    BadNetwork network(clients.Port());
    std::map<int, pid_t> processes;
    for (int number = 0; number < Party::size; number++) processes[number] = Begin(number, network.Port());

    auto& members = party.members;
    const auto& killed = members[Party::ByCode];
    auto isIn = [&](int room, double seconds) {
        return std::ranges::all_of(members, [&](auto& one) {
            return one.room > room || (one.room == room && one.ticks >= seconds * 20);
        });
    };
    int left = 0;  // the room that the host sleeps in
    constexpr double measured = 4;
    std::map<const BadNetwork::Client*, BadNetwork::Traffic> before;
    struct Step {
        std::function<bool()> when;
        std::function<void()> what;
    };
    const Step steps[] = {
        {[&] { return *members[Party::Host].uid && *members[Party::Invited].uid; },
         [&] { service.accounts.Befriend(members[Party::Host].uid, members[Party::Invited].uid, true); }},
        {[&] { return isIn(1, 1); },
         [&] {
             for (auto& client : network.clients) before[&client] = client.down;
         }},
        {[&] { return isIn(1, 1 + measured); },
         [&] {
             for (auto& [client, traffic] : before)
                 std::printf("%.0f bytes a second in %.1f packets to a player\n",
                             static_cast<double>(client->down.bytes - traffic.bytes) / measured,
                             static_cast<double>(client->down.datagrams - traffic.datagrams) / measured);
         }},
        {[&] { return isIn(1, killAfter); },
         [&] {
             kill(processes[Party::ByCode], SIGKILL);
             waitpid(processes[Party::ByCode], nullptr, 0);
             processes[Party::ByCode] = Begin(Party::ByCode, network.Port(), true);
         }},
        // The host's device sleeps while the others go on, and then catches up with them.
        {[&] { return killed.backAfter > 0 && isIn(2, 2); },
         [&] {
             kill(processes[Party::Host], SIGSTOP);
             left = members[Party::Matched].room;
         }},
        {[&] { return members[Party::Matched].room > left && members[Party::Matched].ticks > 40; },
         [&] { kill(processes[Party::Host], SIGCONT); }},
        {[&] { return isIn(left + 1, 1); }, [&] { party.mayHostLeave = true; }},
        {[&] { return std::ranges::all_of(members, [](auto& one) { return one.isDone.load(); }); },
         [&] { party.isOver = true; }}};
    const Step* step = steps;
    const double latest = Clock::Seconds() + (party.isWhole ? 1800 : 300);
    while (!processes.empty()) {
        clients.Update(1);
        network.Update();
        if (step != std::end(steps) && step->when()) (step++)->what();
        std::erase_if(processes, [&](auto& process) {
            int status = 0;
            if (waitpid(process.second, &status, WNOHANG) <= 0) return false;
            EXPECT_EQ(status, 0) << "player " << process.first;
            if (status != 0) party.isOver = true;
            return true;
        });
        if (Clock::Seconds() > latest) party.isOver = true;
        if (party.isOver && step != std::end(steps)) {
            ADD_FAILURE() << "it ended before step " << step - steps;
            for (auto& [number, process] : processes) kill(process, SIGCONT);
            step = std::end(steps);
        }
    }

    for (auto& one : members) {
        std::printf("%s: room %d, %d checks, longest stall %.2f s\n", one.uid, one.room.load(), one.checks,
                    one.longestStall);
        EXPECT_EQ(one.differences, 0);
        if (&one != &members[Party::Host]) {
            EXPECT_LT(one.longestStall, 1);
        }
    }
    std::printf("%d worlds compared\nback %.1f s after the start of a new process\n", party.compared.load(),
                killed.backAfter);
    EXPECT_GT(party.compared, 20);
    EXPECT_EQ(party.differing, 0);
    EXPECT_GT(killed.backAfter, 0);
    EXPECT_LT(killed.backAfter, 15);
}

}  // namespace
