#include "game/online/QuillonNetwork.h"

#include <algorithm>

#include "engine/base/Kept.h"
#include "engine/base/Text.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"
#include "game/core/ReplayRecord.h"
#include "game/online/LinkedPeer.h"

namespace vobrk {

std::unique_ptr<NetworkingPeer> QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>();

void QuillonNetwork::CustomInit() {
    static Kept<bool> isCustomInit{Lifetime::Process};
    if (std::exchange(*isCustomInit, true)) return;
    World::OnFrame(FramePhase::Network, [] { networkingPeer->DispatchIncomingCommands(); });
    World::OnFrame(FramePhase::Send, [] { networkingPeer->SendOutgoingCommands(); });
    SceneLoader::SetPauseNetwork([](bool paused) { paused ? StopReceiveMessage() : StartReceiveMessage(); });
}

bool QuillonNetwork::ConnectUsingSettings(const std::string& gameVersion) {
    ClientState state = networkingPeer->State;
    if (!QuillonServerSettings || (state != ClientState::PeerCreated && state != ClientState::Disconnected))
        return false;
    std::string address = QuillonServerSettings->ServerAddress;
    if (int port = QuillonServerSettings->ServerPort) address += Text(":{0}", port);
    return networkingPeer->Connect(address, gameVersion);
}

bool QuillonNetwork::connected() {
    ClientState state = networkingPeer->State;
    return state != ClientState::PeerCreated && state != ClientState::Disconnected &&
           state != ClientState::Disconnecting && state != ClientState::ConnectingToNameServer &&
           state != ClientState::ConnectingToMasterserver;
}

bool QuillonNetwork::CustomIsConnected() {
    switch (networkingPeer->State) {
        case ClientState::Authenticated:
        case ClientState::JoinedLobby:
        case ClientState::ConnectedToMaster:
        case ClientState::ConnectedToGameserver:
        case ClientState::Joined:
            return networkingPeer->IsEncryptionAvailable() && !player().UserId.empty();
        default:
            return false;
    }
}

bool QuillonNetwork::JoinOrCreateRoom(const std::string& roomName, const RoomOptions& options,
                                      const TypedLobby& lobby, bool isMatch,
                                      const std::vector<std::string>& expectedUsers) {
    EnterRoomParams enter;
    enter.RoomName = roomName;
    enter.RoomOptions = options;
    enter.Lobby = lobby;
    enter.PlayerProperties = player().CustomProperties;
    enter.CreateIfNotExists = true;
    enter.ExpectedUsers = expectedUsers;
    return networkingPeer->OpJoinRoom(enter, isMatch);
}

bool QuillonNetwork::JoinRoom(const std::string& roomName, bool isMatch) {
    EnterRoomParams enter;
    enter.RoomName = roomName;
    enter.PlayerProperties = player().CustomProperties;
    return networkingPeer->OpJoinRoom(enter, isMatch);
}

bool QuillonNetwork::ReJoinRoom(const std::string& roomName) {
    EnterRoomParams enter;
    enter.RoomName = roomName;
    enter.RejoinOnly = true;
    return networkingPeer->OpJoinRoom(enter, false);
}

bool QuillonNetwork::LeaveRoom(bool becomeInactive, bool isMatch) {
    IsReconnectMasterServer = true;
    return !room() || networkingPeer->OpLeaveRoom(becomeInactive, isMatch);
}

bool QuillonNetwork::JoinRandomRoomCustom(int matchType) {
    return room() && networkingPeer->OpJoinRandomRoomCustom(matchType, false);
}

bool QuillonNetwork::CancelJoinRandomRoomCustom(int matchType) {
    return room() && networkingPeer->OpJoinRandomRoomCustom(matchType, true);
}

bool QuillonNetwork::InviteUser(const std::string& userId, int) {
    return room() && networkingPeer->OpInviteUser(userId);
}

bool QuillonNetwork::FindFriends(const std::vector<std::string>& userIds) {
    return networkingPeer->OpFindFriends(userIds);
}

void QuillonNetwork::SetRoomCustomProperties(const Hashtable& propertiesToSet,
                                             const Hashtable& expectedValues) {
    if (ReplayRecord::replayMode == ReplayMode::LOAD_REPLAY) return;
    if (ReplayRecord::IsAlone()) {
        OnQuillonCustomRoomPropertiesChanged.Raise("OnQuillonCustomRoomPropertiesChanged", propertiesToSet);
    } else if (room()) {
        networkingPeer->OpSetPropertiesOfRoom(propertiesToSet, expectedValues);
    }
}

void QuillonNetwork::RefreshActors() {
    auto& actors = networkingPeer->mActors;
    std::vector<int> moved;
    for (auto& [id, actor] : actors) {
        if (actor->ID() != id) moved.push_back(id);
    }
    for (int id : moved) {
        auto actor = actors.extract(id).mapped();
        if (!actors.emplace(actor->ID(), actor).second) {
            throw std::logic_error(Text("two players with number {0}", actor->ID()));
        }
    }
}

QuillonPlayer* QuillonNetwork::masterClient() {
    auto actor = networkingPeer->mActors.find(networkingPeer->mMasterClientId);
    return actor == networkingPeer->mActors.end() ? nullptr : actor->second.get();
}

std::vector<QuillonPlayer*> QuillonNetwork::playerList() {
    std::vector<QuillonPlayer*> players;
    for (auto& [id, actor] : networkingPeer->mActors) players.push_back(actor.get());
    return players;
}

void QuillonNetwork::DeliverRoomProperties(const Hashtable& changed) {
    for (const Ref<QlnBehaviour>& component : std::vector(QlnCallBackList)) {
        if (component)
            Contained("room client", [&] { component->OnQuillonCustomRoomPropertiesChanged(changed); });
    }
}

}  // namespace vobrk
