#include <gmock/gmock.h>

#include <random>

#include "engine/base/Clock.h"
#include "engine/platform/SaveFiles.h"
#include "engine/world/World.h"
#include "game/core/SceneName.h"
#include "game/online/LinkedPeer.h"
#include "game/online/QuillonNetwork.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/run/loadouts/Loadout.h"
#include "service/AccountSnapshot.h"
#include "service/Content.h"
#include "service/HostedRoom.h"
#include "tests/TestFolder.h"
#include "tests/game/LateLink.h"
#include "tests/service/Player.h"

using namespace vobrk;

namespace {

// Writes what its account brings whenever it comes into a room, as the game does.
struct Guest : QlnBehaviour {
    static inline Service* service = nullptr;
    void OnJoinedRoom() override {
        const QuillonPlayer& own = QuillonNetwork::player();
        LoadoutOf(Snapshot(*service, own.UserId), "BloodMage", 0, own.ID()).Publish();
    }
};

// A game over a bad network, and three other players, who all come and go at random.
struct AgreementTest : testing::Test {
    Clock::Lead clock;
    TestFolder folder;
    std::unique_ptr<Service> service;
    LateLink* link = nullptr;
    LinkedPeer* peer = nullptr;
    std::vector<std::unique_ptr<Player>> others;
    RoomCustomDataManager* run = nullptr;
    std::mt19937 random{1};
    std::string story;

    AgreementTest() {
        SaveFiles::SetRoot(folder.path);
        LoadContent();
        service = std::make_unique<Service>();
        for (int i = 0; i < 3; i++) {
            others.push_back(std::make_unique<Player>(*service));
            others.back()->Begin(std::to_string(i));
        }
        link = new LateLink(*service);
        peer = new LinkedPeer(std::unique_ptr<Link>(link));
        QuillonNetwork::networkingPeer.reset(peer);
        QuillonNetwork::QuillonServerSettings = ServerSettings();
        SceneName::AfterSceneUnloaded(SceneName::Scene_Room);
        run = RoomCustomDataManager::Instance();
        Guest::service = &*service;
        World::Create("Guest")->AddComponent<Guest>();

        LogInAs({{"token", ServiceSettings().accessToken}, {"loginType", "0"}});
        QuillonNetwork::ConnectUsingSettings("");
        Wait(3);
        LogInAs({{"loginType", "-1"}, {"uid", QuillonNetwork::player().UserId}});
    }
    ~AgreementTest() override {
        World::Quit();
        SceneName::AfterSceneUnloaded("");
        QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>();
    }

    static void LogInAs(const std::map<std::string, std::string>& values) {
        for (auto& [key, value] : values) QuillonNetwork::AuthValues().SetKeyValueToDic(key, value);
        QuillonNetwork::AuthValues().RefreshAuthParameter();
    }
    void Wait(double seconds) {
        for (double waited = 0; waited < seconds; waited += 0.05) {
            Clock::Advance(0.05);
            peer->DispatchIncomingCommands();
            for (auto& other : others) {
                other->Hear(0);
                other->heard.clear();
            }
        }
    }
    int Draw(int count) { return static_cast<int>(random() % count); }
    std::string DrawRoom() {
        const std::string room = "room" + std::to_string(Draw(3));
        story += " into " + room;
        return room;
    }

    void Act() {
        const bool isBetween = QuillonNetwork::insideLobby() || peer->State == ClientState::Leaving;
        story += ", game";
        if (peer->State == ClientState::Disconnected) {
            story += " back";
            if (Draw(2) || !peer->ReconnectAndRejoin()) peer->Reconnect();
        } else if (Draw(10) == 0) {
            story += " cut";
            link->Close();
        } else if (isBetween && peer->State != ClientState::Joining) {
            run->ClearData();
            RoomOptions options;
            options.PlayerTtl = 10'000;
            options.EmptyRoomTtl = 60'000;
            options.CustomRoomProperties = {{"Difficulty", 0}};
            QuillonNetwork::JoinOrCreateRoom(DrawRoom(), options, {}, true);
        } else if (QuillonNetwork::inRoom() && Draw(2)) {
            story += " out";
            QuillonNetwork::LeaveRoom(Draw(2));
            run->ClearData();
        } else if (QuillonNetwork::isMasterClient()) {
            story += " chooses";
            QuillonNetwork::SetRoomCustomProperties({{"Difficulty", Draw(100)}});
        }
    }
    void ActAs(int number) {
        story += ", " + std::to_string(number);
        Player& other = *others[number];
        if (Draw(4) == 0) {
            story += " chooses";  // which only the master may
            other.Ask(OperationCode::SetProperties,
                      {{ParameterCode::Properties, Hashtable{{"Difficulty", Draw(100)}}}});
        } else if (Draw(2)) {
            other.Ask(OperationCode::JoinGame,
                      {{ParameterCode::RoomName, DrawRoom()},
                       {ParameterCode::JoinMode, static_cast<uint8_t>(JoinMode::CreateIfNotExists)},
                       {ParameterCode::GameProperties, Hashtable{{"Difficulty", 0}}},
                       {ParameterCode::PlayerTTL, 10'000},
                       {ParameterCode::EmptyRoomTTL, 60'000}});
            other.Bring();
        } else {
            story += " out";
            other.Ask(OperationCode::Leave, {{ParameterCode::IsInactive, Draw(2) == 1}});
        }
    }
};

TEST_F(AgreementTest, GameAndServiceSeeTheSameRoomOnceAllHasArrived) {
    int parties = 0;
    for (int round = 0; round < 200; round++) {
        for (int i = Draw(8); i >= 0; i--) {
            Draw(2) ? Act() : ActAs(Draw(3));
            Wait(Draw(5) * 0.05);
        }
        Wait(6);
        if (peer->State == ClientState::Disconnected) continue;
        SCOPED_TRACE(story);
        const Session* session = service->FindSession(QuillonNetwork::player().UserId);
        ASSERT_TRUE(session);
        const HostedRoom* room = session->room;
        ASSERT_EQ(peer->State, room ? ClientState::Joined : ClientState::JoinedLobby);
        if (!room) continue;
        ASSERT_EQ(QuillonNetwork::room()->Name, room->name);
        ASSERT_EQ(QuillonNetwork::player().ID(), session->actor);
        ASSERT_EQ(QuillonNetwork::isMasterClient(), room->IsMaster(*session));

        std::vector<int> players, heroes;
        int present = 0;
        for (const QuillonPlayer* player : QuillonNetwork::playerList()) {
            players.push_back(player->ID());
            present += !player->IsInactive;
        }
        for (auto& [player, hero] : run->playerRoleDataDic) heroes.push_back(player);
        ASSERT_EQ(present, room->CountPresent());
        ASSERT_EQ(heroes, players);
        ASSERT_EQ(run->difficulty, room->Difficulty());
        parties += present > 1;
    }
    EXPECT_GT(parties, 20);
}

}  // namespace
