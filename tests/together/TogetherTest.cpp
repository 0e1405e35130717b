// Four games, each in a process of its own, play a run together over a bad network. One comes when the others
// have gathered already, one is killed and comes back, and the master leaves.
//     VOBRK_TOGETHER=600 build/release/together     plays on for ten minutes
#include <sys/mman.h>
#include <sys/wait.h>

#include <atomic>
#include <csignal>

#include "engine/world/SerializeData.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/config/GameType.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/core/SerializeDataKey.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/run/RoomCustomDataManager.h"
#include "service/Content.h"
#include "service/udp/UdpFrontEnd.h"
#include "service/udp/UdpLink.h"
#include "tests/game/PlayedGame.h"
#include "tests/together/BadNetwork.h"

using namespace vobrk;

namespace {

constexpr double noticeable = 4;  // seconds; a quarter of it on a machine that does nothing else
constexpr int players = 4, host = 0, killed = 2, late = 3;

double PlayedSeconds() {
    const char* wanted = std::getenv("VOBRK_TOGETHER");
    return wanted ? std::atof(wanted) : 45;
}

// In memory that all processes share.
struct Seen {
    std::atomic<bool> hasRoom, mayMasterLeave, isOver;
    char room[100];
    struct Player {
        std::atomic<bool> isGathered;
        std::atomic<int> ticks;  // of play, in the present scene
        int scenes, checks, differences;
        double longestStall, backAfter;
    } players[::players];

    int Furthest() const {
        int furthest = 0;
        for (auto& player : players) furthest = std::max(furthest, player.ticks.load());
        return furthest;
    }
};

class Member : public PlayedGame {
public:
    Member(int number, Seen& seen, int port) : number(number), seen(seen), own(seen.players[number]) {
        clock.reset();
        BuildSetting::Set("ServerAddress", Text("127.0.0.1:{0}", port));
    }

    void Play(const std::string& home, bool isBack) {
        SaveFiles::SetRoot(home);
        MainThread::ClaimForThisThread();
        web = std::make_unique<WebServer>(WebServer::Settings{.content = "content"});
        const double start = Clock::Seconds();
        Start();
        SceneLoader::On().afterLoad.Add(Listener<>([] {
            auto* scene = SceneSerializeData::Instance();
            if (scene && !SceneName::IsRoomScene() && !SceneName::IsLobby())
                scene->SetValue(SerializeDataKey::AIAutoKey, "OfflinePlayerAITree");
        }));
        EventDispatcher::Instance().AddListener(
            EventName::GameEvent::OnChecksumReceived,
            Listener<int32_t, SyncedInfo, SyncedInfo>(
                [this](int32_t, const SyncedInfo& a, const SyncedInfo& b) {
                    own.checks++;
                    own.differences += a.checksum != b.checksum;
                }));
        Must(EntersTown(), "enter the town");
        if (isBack) {
            Must(Comes([] { return IsShown("你还在一个房间里"); }), "be asked");
            Must(Comes([this] { return TryPress("confirmBtn"); }), "answer");
        } else {
            Gather();
        }
        Must(Comes([] { return IsInBattle(); }), "reach the battle");
        if (isBack) {
            Must(Comes([this] { return own.ticks = Ticks(), Ticks() > seen.Furthest() - 20; }), "catch up");
            own.backAfter = Clock::Seconds() - start;
        }
        Watch();
        Kill();
    }

private:
    void TestBody() override {}

    // In real time.
    void Frame() {
        hand.Wait(0.01);
        usleep(15'000);
    }
    bool Comes(const std::function<bool()>& what) {
        for (const double start = Clock::Seconds(); Clock::Seconds() - start < 60; Frame()) {
            if (what()) return true;
        }
        return false;
    }
    bool EntersTown() {
        BuildSetting::Set("LoginAsGuest", "yes");
        return Comes([this] {
            auto* dialog = UIPanelManager::GetPanel<InputFieldNotification>();
            const bool asksName = dialog && dialog->GetNotification()->IsVisible() &&
                                  dialog->confirmBtn.Object()->IsActive() && dialog->inputField->text.empty();
            if (!asksName || !hand.Press(*dialog->inputField)) return Advance();
            hand.Type(playerName);
            return TryPress("confirmBtn"), false;
        });
    }

    std::unique_ptr<Link> MakeLink() override { return std::make_unique<UdpLink>(); }

    void Must(bool is, const char* what) const {
        if (!is) throw std::runtime_error(Text("{0} didn't {1}:\n{2}", playerName, what, Ui::Dump()));
    }
    static int Ticks() { return std::max(MyLockvaneManager::TrueTicks(), 0); }
    static bool IsInBattle() {
        return !SceneLoader::IsLoading() && !SceneName::IsLobby() && !SceneName::IsRoomScene() && Ticks() > 0;
    }

    void Gather() {
        auto stands = [] { return SceneName::IsRoomScene() && !SceneLoader::IsLoading() && Ticks() > 0; };
        if (number == host) {
            TutorialMenuMgr::Instance()->JoinOrCreateRoomInLobbyScene(GameType::LongMap, 0, "");
            Must(Comes(stands), "make a room");
            QuillonNetwork::room()->Name.copy(seen.room, sizeof seen.room - 1);
            seen.hasRoom = true;
        } else {
            Must(Comes([this] { return number == late ? AreGathered(late) : seen.hasRoom.load(); }),
                 "be asked");
            TutorialMenuMgr::Instance()->JoinRoom(seen.room, false);
        }
        const size_t expected = number == late ? players : late;
        Must(Comes([&] { return stands() && LockvaneManager::Players().size() >= expected; }), "gather");
        own.isGathered = true;
        if (number != host) return;
        Must(Comes([&] {
                 return stands() && AreGathered(players) && LockvaneManager::Players().size() == players;
             }),
             "see the others");
        Must(Comes([this] { return TryPress("startBtn"); }), "start");
        Must(Comes([this] { return TryPress("enterBtn"); }), "enter");
    }
    bool AreGathered(int count) const {
        return std::all_of(seen.players, seen.players + count,
                           [](auto& player) { return player.isGathered.load(); });
    }

    // Plays on until it is over for all.
    void Watch() {
        std::string scene;
        double lastTick = 0;
        int before = 0;
        while (!seen.isOver) {
            Frame();
            if (number == host && seen.mayMasterLeave) {
                RoomCustomDataManager::Instance()->LeaveRoom();
                return Must(Comes([] { return SceneName::IsLobby() && !SceneLoader::IsLoading(); }),
                            "go home");
            }
            const double now = Clock::Seconds();
            if (!IsInBattle()) continue;
            const int ticks = own.ticks = Ticks();
            if (scene != AbstractLockstep::CurSceneName()) {
                scene = AbstractLockstep::CurSceneName();
                own.scenes++;
            } else if (ticks != before) {
                own.longestStall = std::max(own.longestStall, now - lastTick);
            }
            if (ticks != before) lastTick = now;
            before = ticks;
        }
    }

    const int number;
    const std::string playerName = Text("hunter{0}", number);
    Seen& seen;
    Seen::Player& own;
};

struct TogetherTest : testing::Test {
    TestFolder folder;
    Seen& seen = *static_cast<Seen*>(
        mmap(nullptr, sizeof(Seen), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));

    pid_t Begin(int number, int port, bool isBack = false) {
        std::fflush(nullptr);
        const pid_t process = fork();
        if (process != 0) return process;
        const std::string home = folder.path / std::to_string(number);
        std::filesystem::create_directories(home);
        setenv("TMPDIR", home.c_str(), 1);
        int result = 0;
        try {
            Member(number, seen, port).Play(home, isBack);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
            result = 1;
        }
        std::fflush(nullptr);
        _exit(result);
    }
};

TEST_F(TogetherTest, FourPlayOneRunOverABadNetwork) {
    SaveFiles::SetRoot(folder.path);
    LoadContent();
    Service service;
    UdpFrontEnd clients(service, "127.0.0.1", 0);
    BadNetwork network(clients.Port());
    std::map<int, pid_t> processes;
    for (int number = 0; number < players; number++) processes[number] = Begin(number, network.Port());

    const double length = PlayedSeconds();
    constexpr double measured = 10;
    double begun = 0;
    std::map<const BadNetwork::Client*, BadNetwork::Traffic> before;
    std::vector<std::function<void()>> steps{
        [&] {
            for (auto& client : network.clients) before[&client] = client.down;
        },
        [&] {
            for (auto& [client, traffic] : before)
                std::printf("%.0f bytes a second in %.1f packets to a player\n",
                            (client->down.bytes - traffic.bytes) / measured,
                            (client->down.datagrams - traffic.datagrams) / measured);
        },
        [&] {
            kill(processes[killed], SIGKILL);
            waitpid(processes[killed], nullptr, 0);
            processes[killed] = Begin(killed, network.Port(), true);
        },
        [&] { seen.mayMasterLeave = true; }, [&] { seen.isOver = true; }};
    const double times[] = {1, 1 + measured, std::max(length / 3, 2 + measured), length * 0.8, length};
    size_t step = 0;
    while (!processes.empty()) {
        clients.Update(1);
        network.Update();
        const double now = Clock::Seconds();
        if (!begun && std::ranges::all_of(seen.players, [](auto& player) { return player.ticks > 0; }))
            begun = now;
        while (begun && step < steps.size() && now - begun > times[step]) steps[step++]();
        std::erase_if(processes, [&](auto& process) {
            int status = 0;
            if (waitpid(process.second, &status, WNOHANG) <= 0) return false;
            EXPECT_EQ(status, 0) << "player " << process.first;
            if (status != 0) seen.isOver = true;
            return true;
        });
    }
    for (int number = 0; number < players; number++) {
        const Seen::Player& player = seen.players[number];
        std::printf("player %d: %d checks of %d scenes, longest stall %.2f s\n", number, player.checks,
                    player.scenes, player.longestStall);
        EXPECT_GT(player.checks, 0);
        EXPECT_EQ(player.differences, 0);
        EXPECT_LT(player.longestStall, noticeable);
    }
    std::printf("back %.1f s after the start of a new process\n", seen.players[killed].backAfter);
    EXPECT_GT(seen.players[killed].backAfter, 0);
    EXPECT_LT(seen.players[killed].backAfter, 15 * noticeable);
}

}  // namespace
