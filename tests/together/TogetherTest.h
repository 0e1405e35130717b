#pragma once
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>

#include <csignal>
#include <span>

#include "game/battle/entity/PropertyHolder.h"
#include "service/Content.h"
#include "service/udp/UdpFrontEnd.h"
#include "tests/together/BadNetwork.h"
#include "tests/together/Member.h"

namespace vobrk {

struct Folder {
    TestFolder folder;
    Folder() {
        SaveFiles::SetRoot(folder.path);
        LoadContent();
    }
};

struct TogetherTest : Folder, testing::Test {
    SharedParty& party =
        *new (mmap(nullptr, sizeof(SharedParty), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0))
            SharedParty();
    SharedParty::Seen (&members)[SharedParty::size] = party.members;
    int64_t shift = 0;  // of the service's clock, in ms: to the week of an event
    Service service{{.now = [this] { return Clock::UnixMilliseconds() + shift; }}};
    UdpFrontEnd clients{service, "127.0.0.1", 0};
    BadNetwork network{clients.Port()};
    std::map<int, pid_t> processes;
    double longestTurn = 0;  // of the service, for which everybody waits

    ~TogetherTest() override {
        for (auto& [number, process] : processes) {
            kill(process, SIGKILL);
            waitpid(process, nullptr, 0);
        }
        munmap(&party, sizeof(SharedParty));
    }
    std::span<SharedParty::Seen> Players() { return std::span(members).first(party.players); }
    virtual std::unique_ptr<Member> Make(int number) {
        return std::make_unique<Member>(number, party, network.Port());
    }
    void Begin(int number, bool isBack = false) {
        std::fflush(nullptr);
        if ((processes[number] = fork()) != 0) return;
        prctl(PR_SET_PDEATHSIG, SIGKILL);  // even if the test is killed
        const std::string home = folder.path / std::to_string(number);
        std::filesystem::create_directories(home);
        setenv("TMPDIR", home.c_str(), 1);
        int result = 0;
        try {
            Make(number)->Play(home, isBack);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
            result = 1;
        }
        std::fflush(nullptr);
        _exit(result);
    }

    // Starts two players who are friends, so that one can invite the other.
    bool BeginFriends() {
        party.isWhole = true;
        party.players = 2;
        service.isEverythingOpen = true;
        const auto &host = members[SharedParty::Host], &guest = members[SharedParty::Invited];
        Begin(SharedParty::Host);
        Begin(SharedParty::Invited);
        if (!Comes([&] { return *host.uid && *guest.uid; })) return false;
        service.accounts.Befriend(host.uid, guest.uid, true);
        return true;
    }

    // Serves all players until that is so. False if one of them has failed.
    bool Comes(const std::function<bool()>& what) {
        while (!what()) {
            const double before = Clock::Seconds() - Starved();
            clients.Update(1);
            longestTurn = std::max(longestTurn, Clock::Seconds() - Starved() - before);
            network.Update();
            for (auto process = processes.begin(); process != processes.end();) {
                int status = 0;
                const bool hasEnded = waitpid(process->second, &status, WNOHANG) > 0;
                process = hasEnded ? processes.erase(process) : std::next(process);
                if (status != 0) return false;
            }
        }
        return true;
    }
    // The system needs a while to free the process's memory. Meanwhile the others have to play on.
    void Kill(int number) {
        const pid_t process = processes.extract(number).mapped();
        kill(process, SIGKILL);
        EXPECT_TRUE(Comes([&] { return waitpid(process, nullptr, WNOHANG) != 0; }));
    }
    bool AllAreIn(int room, double seconds = 1) {
        return Comes([&] {
            return std::ranges::all_of(Players(), [&](auto& one) {
                return one.room > room || (one.room == room && one.ticks >= seconds * 20);
            });
        });
    }

    void MeasureTraffic() {
        constexpr double seconds = 3;
        std::map<const BadNetwork::Client*, BadNetwork::Traffic> before;
        for (auto& client : network.clients) before[&client] = client.down;
        const double end = Clock::Seconds() + seconds;
        Comes([&] { return Clock::Seconds() > end; });
        for (auto& [client, traffic] : before)
            std::printf("%.0f bytes a second in %.1f packets to a player\n",
                        static_cast<double>(client->down.bytes - traffic.bytes) / seconds,
                        static_cast<double>(client->down.datagrams - traffic.datagrams) / seconds);
    }
    // A device falls asleep. The others go on, and it catches up with them.
    void Sleep(int number) {
        const SharedParty::Seen& other = members[SharedParty::Matched];
        const int room = other.room;
        kill(processes[number], SIGSTOP);
        EXPECT_TRUE(Comes([&] { return other.room > room && other.ticks > 40; }));
        kill(processes[number], SIGCONT);
        EXPECT_TRUE(AllAreIn(room + 1));
        members[number].longestStall = {};
    }
};

}  // namespace vobrk
