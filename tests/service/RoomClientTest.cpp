#include <gmock/gmock.h>

#include "engine/platform/SaveFiles.h"
#include "engine/world/World.h"
#include "game/core/ReplayRecord.h"
#include "game/online/LinkedPeer.h"
#include "game/online/QuillonNetwork.h"
#include "service/Content.h"
#include "service/ServiceLink.h"
#include "tests/TestFolder.h"

using namespace vobrk;

namespace {

struct RoomWatcher : QlnBehaviour {
    static inline std::string seen;
    void OnJoinedLobby() override { seen += "lobby "; }
    void OnJoinedRoom() override {
        seen += "room ";
        throw std::runtime_error("expected by a test");
    }
    void OnLeftRoom() override { seen += "left "; }
    void OnMasterClientSwitched(QuillonPlayer& master) override { seen += "master:" + master.UserId + " "; }
    void OnQuillonPlayerDisconnected(QuillonPlayer& player) override {
        seen += "gone:" + player.UserId + (QuillonNetwork::isMasterClient() ? " to master " : " ");
    }
    void OnQuillonPlayerPropertiesChanged(QuillonPlayer& player, const Hashtable&) override {
        seen += "changed:" + player.UserId + " ";
        QuillonNetwork::LeaveRoom();
    }
    void OnQuillonCustomRoomPropertiesChanged(const Hashtable& changed) override {
        if (auto* level = changed.Find<int>("Difficulty")) seen += "level" + std::to_string(*level) + " ";
    }
};

// Keeps what was sent last.
struct SentPeer : LinkedPeer {
    using LinkedPeer::LinkedPeer;
    uint8_t code = 0;
    Hashtable sent;
    bool OpCustom(uint8_t operationCode, const Hashtable& parameters, bool sendReliable, uint8_t channelId,
                  bool encrypt) override {
        code = operationCode;
        sent = parameters;
        return LinkedPeer::OpCustom(operationCode, parameters, sendReliable, channelId, encrypt);
    }
};

struct RoomClientTest : testing::Test {
    TestFolder folder;
    std::unique_ptr<Service> service;
    SentPeer* peer = nullptr;
    RoomClientTest() {
        SaveFiles::SetRoot(folder.path);
        LoadContent();
        service = std::make_unique<Service>();
        peer = new SentPeer(std::make_unique<ServiceLink>(*service));
        QuillonNetwork::networkingPeer.reset(peer);
        QuillonNetwork::QuillonServerSettings = ServerSettings();
        RoomWatcher::seen.clear();
        World::Create("One")->AddComponent<RoomWatcher>();
        World::Create("Two")->AddComponent<RoomWatcher>();
    }
    ~RoomClientTest() override {
        World::Quit();
        ReplayRecord::ClearRecordFlag();
        QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>();
    }
    void Login() {
        QuillonNetwork::AuthValues().SetKeyValueToDic("token", ServiceSettings().accessToken);
        QuillonNetwork::AuthValues().SetKeyValueToDic("loginType", "0");
        QuillonNetwork::AuthValues().RefreshAuthParameter();
        EXPECT_TRUE(QuillonNetwork::ConnectUsingSettings("1.0"));
        EXPECT_FALSE(QuillonNetwork::CustomIsConnected());
        peer->DispatchIncomingCommands();
    }
    void EnterRoom() {
        Login();
        RoomOptions options;
        options.CustomRoomProperties = {{"GameType", 2}, {"GameConfig", "c"}, {"Difficulty", 1}};
        EXPECT_TRUE(QuillonNetwork::JoinOrCreateRoom("r", options, {}, true));
        EXPECT_EQ(peer->sent[CustomParameterCode::GameType], Value(2));
        EXPECT_EQ(peer->sent[CustomParameterCode::IsMatch], Value(true));
        peer->DispatchIncomingCommands();
    }
};

TEST_F(RoomClientTest, EveryComponentHearsEverythingWhoeverFails) {
    EXPECT_FALSE(QuillonNetwork::CustomIsConnected());
    EnterRoom();
    EXPECT_TRUE(QuillonNetwork::CustomIsConnected() && QuillonNetwork::inRoom() &&
                QuillonNetwork::isMasterClient());

    QuillonNetwork::IsReconnectMasterServer = false;
    EXPECT_TRUE(QuillonNetwork::LeaveRoom());
    EXPECT_TRUE(QuillonNetwork::IsReconnectMasterServer);
    peer->DispatchIncomingCommands();
    EXPECT_EQ(RoomWatcher::seen, "lobby lobby level1 level1 room room left left lobby lobby ");
    EXPECT_TRUE(QuillonNetwork::LeaveRoom());
}

TEST_F(RoomClientTest, PropertiesFollowTheReplayModeAndTheExpectedValues) {
    EnterRoom();
    std::string local;
    Delegate hear =
        Listener<Hashtable>([&](const Hashtable& changed) { local += std::to_string(changed.size()); });
    QuillonNetwork::OnQuillonCustomRoomPropertiesChanged.Add(hear);
    RoomWatcher::seen.clear();

    QuillonNetwork::SetRoomCustomProperties({{"Difficulty", 2}});
    QuillonNetwork::SetRoomCustomProperties({{"Difficulty", 3}}, {{"Difficulty", 1}});
    QuillonNetwork::SetRoomCustomProperties({{"Difficulty", 4}}, {{"Difficulty", 2}});
    EXPECT_EQ(RoomWatcher::seen, "level2 level2 ");
    QuillonNetwork::StopReceiveMessage();
    peer->DispatchIncomingCommands();
    EXPECT_EQ(RoomWatcher::seen, "level2 level2 ");
    QuillonNetwork::StartReceiveMessage();
    peer->DispatchIncomingCommands();
    EXPECT_EQ(RoomWatcher::seen, "level2 level2 level4 level4 ");

    ReplayRecord::replayMode = ReplayMode::LOAD_REPLAY;
    QuillonNetwork::SetRoomCustomProperties({{"Difficulty", 5}});
    ReplayRecord::replayMode = ReplayMode::SINGLE_PLAYER;
    QuillonNetwork::SetRoomCustomProperties({{"Difficulty", 6}, {"more", true}});
    EXPECT_EQ(RoomWatcher::seen, "level2 level2 level4 level4 ");
    EXPECT_EQ(local, "2");
    QuillonNetwork::OnQuillonCustomRoomPropertiesChanged.Clear();
}

TEST_F(RoomClientTest, RequestsCarryWhatTheServerReads) {
    EXPECT_FALSE(QuillonNetwork::JoinRandomRoomCustom(3));
    EnterRoom();
    EXPECT_TRUE(QuillonNetwork::JoinRandomRoomCustom(3));
    EXPECT_EQ(peer->code, 225);
    EXPECT_EQ(peer->sent,
              (Hashtable{{uint8_t{255}, "r"},
                         {uint8_t{234}, std::vector<std::string>{QuillonNetwork::player().UserId}},
                         {uint8_t{242}, false},
                         {uint8_t{243}, 3}}));
    EXPECT_TRUE(QuillonNetwork::InviteUser("u2", 0));
    EXPECT_EQ(peer->sent, (Hashtable{{uint8_t{225}, "u2"},
                                     {uint8_t{231}, QuillonNetwork::player().UserId},
                                     {uint8_t{232}, "r"}}));
    EXPECT_TRUE(peer->OpRemoveCompleteCache());
    EXPECT_EQ(
        peer->sent,
        (Hashtable{{uint8_t{244}, uint8_t{0}}, {uint8_t{247}, uint8_t{6}}, {uint8_t{246}, uint8_t{2}}}));
}

TEST_F(RoomClientTest, AMatchLeadsIntoItsRoomWithEverythingElseAsBefore) {
    EnterRoom();
    Session* session = service->FindSession(QuillonNetwork::player().UserId);
    session->Answer(OperationCode::JoinRandomGame, {{ParameterCode::RoomName, "match"}});
    peer->DispatchIncomingCommands();
    EXPECT_EQ(peer->sent[CustomParameterCode::GameType], Value(2));
    EXPECT_FALSE(peer->sent.Contains(CustomParameterCode::IsMatch));
    EXPECT_TRUE(QuillonNetwork::inRoom());
    EXPECT_EQ(QuillonNetwork::room()->Name, "match");
}

TEST_F(RoomClientTest, WhatAPlayerDoesReachesEveryoneInTheRightOrder) {
    EnterRoom();
    Connection& connection = service->FindSession(QuillonNetwork::player().UserId)->connection;
    auto tell = [&](uint8_t code, const Hashtable& parameters) {
        connection.Send({Packet::Kind::Event, code, parameters});
        peer->DispatchIncomingCommands();
    };
    for (int number : {2, 3}) {
        Hashtable properties{
            {ActorProperties::UserId, "an account of another player " + Text("{0}", number)}};
        tell(EventCode::Join,
             {{ParameterCode::ActorNr, number}, {ParameterCode::PlayerProperties, properties}});
    }
    peer->mMasterClientId = 2;
    RoomWatcher::seen.clear();
    tell(EventCode::Leave, {{ParameterCode::ActorNr, 2}, {ParameterCode::MasterClientId, 1}});
    const std::string self = "master:" + QuillonNetwork::player().UserId + " ";
    const std::string gone = "gone:an account of another player 2 to master ";
    EXPECT_EQ(RoomWatcher::seen, self + self + gone + gone);

    // The first component that hears it leaves the room. The second one must still hear about the same
    // player.
    RoomWatcher::seen.clear();
    tell(EventCode::PropertiesChanged,
         {{ParameterCode::TargetActorNr, 3}, {ParameterCode::Properties, Hashtable{{"ready", true}}}});
    const std::string changed = "changed:an account of another player 3 ";
    EXPECT_EQ(RoomWatcher::seen.substr(0, 2 * changed.size()), changed + changed);
    EXPECT_EQ(QuillonNetwork::room(), nullptr);
}

TEST_F(RoomClientTest, AnAnswerThatLacksSomethingChangesNothing) {
    Login();
    Session* session = service->FindSession(QuillonNetwork::player().UserId);
    session->Answer(OperationCode::JoinGame, {{ParameterCode::ActorNr, 7}});
    peer->DispatchIncomingCommands();
    EXPECT_EQ(QuillonNetwork::room(), nullptr);
    EXPECT_TRUE(QuillonNetwork::insideLobby());
    EXPECT_EQ(QuillonNetwork::player().ID(), -1);
}

TEST_F(RoomClientTest, AConnectionInTheMakingIsNoneAndCanBeGivenUp) {
    EXPECT_TRUE(QuillonNetwork::ConnectUsingSettings("1.0"));
    EXPECT_FALSE(QuillonNetwork::connected());
    QuillonNetwork::Disconnect();
    peer->DispatchIncomingCommands();
    EXPECT_EQ(peer->State, ClientState::Disconnected);
}

TEST_F(RoomClientTest, PlayersAreListedUnderTheirPresentNumbers) {
    EnterRoom();
    peer->mActors.clear();
    peer->LocalPlayer->SetID(4);
    peer->mActors[4] = peer->LocalPlayer;
    ReplayRecord::replayMode = ReplayMode::SINGLE_PLAYER;
    EXPECT_TRUE(QuillonNetwork::isMasterClient());
    QuillonNetwork::RefreshActors();
    EXPECT_EQ(QuillonNetwork::masterClient(), peer->LocalPlayer.get());
    peer->mActors[2] = std::make_shared<QuillonPlayer>(2, false);
    EXPECT_THROW(QuillonNetwork::RefreshActors(), std::logic_error);
}

}  // namespace
