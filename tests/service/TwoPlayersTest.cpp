// Two games, each in a process of its own, meet through the service over UDP.
#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/base/Clock.h"
#include "engine/platform/SaveFiles.h"
#include "engine/world/World.h"
#include "game/online/LinkedPeer.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/NetSystemManager.h"
#include "game/protocol/messages/FriendMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/RoomMessages.h"
#include "game/protocol/messages/RunMessages.h"
#include "service/Content.h"
#include "service/udp/UdpFrontEnd.h"
#include "service/udp/UdpLink.h"
#include "tests/TestFolder.h"
#include "tests/service/Player.h"

using namespace vobrk;

namespace {

// Counts what a game has heard so far.
struct Ears : QlnBehaviour {
    static inline int joined = 0, activityChanged = 0, masterSwitched = 0, left = 0, friendsUpdated = 0;
    static inline std::optional<InviteInfo> invited;
    static inline std::string events;
    void OnJoinedRoom() override { joined++; }
    void OnQuillonPlayerActivityChanged(QuillonPlayer&) override { activityChanged++; }
    void OnMasterClientSwitched(QuillonPlayer&) override { masterSwitched++; }
    void OnQuillonPlayerDisconnected(QuillonPlayer&) override { left++; }
    void OnUpdatedFriendList() override { friendsUpdated++; }
    void OnBeInvited(const InviteInfo& invitation) override { invited = invitation; }
};

template <class Message>
std::optional<Message> kept;

struct Game {
    explicit Game(int port, const std::string& name) {
        QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>(std::make_unique<UdpLink>());
        QuillonNetwork::QuillonServerSettings = ServerSettings{"127.0.0.1", port};
        QuillonNetwork::CustomInit();
        NetSystemManager::Init();
        World::Create("Ears")->AddComponent<Ears>();
        QuillonNetwork::OnEventCall.Add(
            Listener<uint8_t, Value, int>([](uint8_t code, const Value& content, int) {
                if (code == EventCode::SyncedGameStartCode) Ears::events += std::get<std::string>(content);
            }));

        Keep<S2C_Login, S2C_SubmitName, S2C_FriendAdd, S2C_FriendAddTarget, S2C_FriendConfirm,
             S2C_FriendConfirmTarget, S2C_JoinRoom>();

        Login("0", name);
        EXPECT_TRUE(QuillonNetwork::ConnectUsingSettings("1.0"));
        EXPECT_EQ(Await<S2C_Login>().rtCode, 2002);
        C2S_SubmitName request;
        request.nickname = name;
        EXPECT_EQ((Ask<S2C_SubmitName>(request).rtCode), 2001);
        Until([] { return QuillonNetwork::insideLobby(); });
    }

    static void Login(const char* loginType, const std::string& device) {
        AuthenticationValues& login = QuillonNetwork::AuthValues();
        login.SetKeyValueToDic("token", ServiceSettings().accessToken);
        login.SetKeyValueToDic("loginType", loginType);
        login.SetKeyValueToDic("uid", login.UserId);
        login.SetKeyValueToDic("did", device);
        login.RefreshAuthParameter();
    }

    template <class Happens>
    static void Until(Happens happens) {
        while (!happens()) {
            World::Frame(0.01);
            usleep(1000);
        }
    }
    // Keeps the last message of each of these classes until it is awaited.
    template <class... Messages>
    static void Keep() {
        (NetSystemManager::AddListener<Messages>(
             Listener<Messages>([](const Messages& message) { kept<Messages> = message; })),
         ...);
    }
    template <class Message>
    static Message Await() {
        Until([] { return kept<Message>.has_value(); });
        return *std::exchange(kept<Message>, {});
    }
    template <class Reply>
    static Reply Ask(const BaseProtocol& request) {
        NetSystemManager::SendMessage(request);
        return Await<Reply>();
    }
    static void WriteToken(const char* token) {
        QuillonNetwork::SetRoomCustomProperties({{"SyncedDataSceneName", token}},
                                                {{"SyncedDataSceneName", "none"}});
    }
    static std::string Property(const char* key) {
        Room* room = QuillonNetwork::room();
        return room ? room->CustomProperties.Get<std::string>(key, "") : "";
    }
};

void PlayHost(int port) {
    Game game(port, "host");
    C2S_FriendAdd request;
    request.targetName = "guest";
    while (Game::Ask<S2C_FriendAdd>(request).rtCode != 2001) usleep(10000);  // until the guest is there
    EXPECT_TRUE(Game::Await<S2C_FriendConfirmTarget>().result);
    EXPECT_TRUE(QuillonNetwork::FindFriends());
    EXPECT_FALSE(QuillonNetwork::FindFriends());
    Game::Until([] { return Ears::friendsUpdated == 1; });
    const FriendInfo guest = QuillonNetwork::Friends.at(0);
    EXPECT_EQ(guest.Name, "guest");

    RoomOptions options;
    options.PlayerTtl = 60000;
    options.CustomRoomProperties = {
        {"GameType", 1}, {"GameConfig", "config"}, {"SyncedDataSceneName", "none"}};
    EXPECT_TRUE(QuillonNetwork::JoinOrCreateRoom("room", options));
    Game::Until([] { return QuillonNetwork::inRoom(); });
    RaiseEventOptions cached;
    cached.CachingOption = EventCaching::AddToRoomCacheGlobal;
    QuillonNetwork::networkingPeer->OpRaiseEvent(EventCode::SyncedGameStartCode, "kept", true, cached);
    EXPECT_TRUE(QuillonNetwork::InviteUser(guest.UserId, 1));

    // Both want to write the first token; both end with the same one.
    Game::Until([] { return Game::Property("PlayerWeapon3") == "ready"; });
    Game::WriteToken("host's");
    Game::Until([] { return !Game::Property("PlayerPetData3").empty(); });
    EXPECT_EQ(Game::Property("PlayerPetData3"), Game::Property("SyncedDataSceneName"));

    Game::Login("-1", "host");
    QuillonNetwork::Disconnect();
    Game::Until([] { return QuillonNetwork::networkingPeer->State == ClientState::Disconnected; });
    EXPECT_TRUE(QuillonNetwork::ReconnectAndRejoin());
    Game::Until([] { return Ears::joined == 2; });
    EXPECT_EQ(QuillonNetwork::player().ID(), 1);
    EXPECT_FALSE(QuillonNetwork::isMasterClient());
    EXPECT_EQ(Game::Property("PlayerPetData3"), Game::Property("SyncedDataSceneName"));
    QuillonNetwork::SetRoomCustomProperties(
        {{"PlayerWeapon1", "back"}, {"PlayerName1", "me"}, {"PlayerName2", "you"}});
    Game::Until([] { return Ears::left == 2; });
}

void PlayGuest(int port) {
    Game game(port, "guest");
    NetSystemManager::SendMessage(C2S_PlaySceneState());  // in the town
    auto proposal = Game::Await<S2C_FriendAddTarget>();
    C2S_FriendConfirm answer;
    answer.result = true;
    answer.targetId = proposal.proposerId;
    EXPECT_EQ(Game::Ask<S2C_FriendConfirm>(answer).rtCode, 2001);

    Game::Until([] { return Ears::invited.has_value(); });
    EXPECT_EQ(Ears::invited->inviterName, "host");
    EXPECT_TRUE(QuillonNetwork::JoinOrCreateRoom(Ears::invited->roomName, {}));
    Game::Until([] { return Ears::events == "kept"; });
    EXPECT_TRUE(QuillonNetwork::LeaveRoom());
    Game::Until([] { return QuillonNetwork::insideLobby(); });
    C2S_JoinRoom request;
    request.roomCode = QuillonNetwork::RoomID;
    auto found = Game::Ask<S2C_JoinRoom>(request);
    EXPECT_EQ(found.gameID, "room");
    EXPECT_EQ(found.gameConfig, "config");
    EXPECT_TRUE(QuillonNetwork::JoinOrCreateRoom(found.gameID, {}));
    Game::Until([] { return Ears::joined == 2; });

    QuillonNetwork::SetRoomCustomProperties({{"PlayerWeapon3", "ready"}});
    Game::WriteToken("guest's");
    Game::Until([] { return Game::Property("SyncedDataSceneName") != "none"; });
    QuillonNetwork::SetRoomCustomProperties({{"PlayerPetData3", Game::Property("SyncedDataSceneName")}});

    Game::Until([] { return Ears::masterSwitched == 1; });
    EXPECT_TRUE(QuillonNetwork::isMasterClient());
    Game::Until([] { return Game::Property("PlayerWeapon1") == "back"; });
    EXPECT_EQ(Game::Property("PlayerName1"), "me");
    EXPECT_EQ(Game::Property("PlayerName2"), "");  // nobody can write another player's properties
    EXPECT_EQ(Ears::activityChanged, 2);
    EXPECT_TRUE(QuillonNetwork::LeaveRoom());
    Game::Until([] { return QuillonNetwork::insideLobby(); });
}

pid_t Start(void (*play)(int), int port) {
    pid_t child = fork();
    if (child != 0) return child;
    try {
        play(port);
    } catch (const std::exception& error) {
        ADD_FAILURE() << error.what();
    }
    QuillonNetwork::networkingPeer.reset();
    _exit(testing::Test::HasFailure());
}

TEST(TwoPlayersTest, MeetPartAndMeetAgain) {
    TestFolder folder;
    SaveFiles::SetRoot(folder.path);
    LoadContent();
    Service service;
    UdpFrontEnd clients(service, "127.0.0.1", 0);
    int running = 2;
    for (auto play : {&PlayHost, &PlayGuest}) Start(play, clients.Port());
    while (running > 0) {
        clients.Update(5);
        int status = 0;
        if (waitpid(-1, &status, WNOHANG) <= 0) continue;
        EXPECT_EQ(status, 0);
        running--;
    }
}

}  // namespace
