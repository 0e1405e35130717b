#include "game/online/MemoryPeer.h"

#include <algorithm>

#include "engine/base/MainThread.h"
#include "game/online/QuillonNetwork.h"

namespace vobrk {

bool MemoryPeer::Connect(const std::string&, const std::string&) {
    State = ClientState::ConnectingToMasterserver;
    arrived.push([this] {
        LocalPlayer->UserId = AuthValues.UserId;
        QuillonNetwork::Deliver(&QlnBehaviour::OnConnectedToQuillon);
        EnterLobby();
    });
    return true;
}

void MemoryPeer::Disconnect() {
    ForgetRoom();
    insideLobby = false;
    State = ClientState::Disconnected;
    arrived = {};
    arrived.push([] { QuillonNetwork::Deliver(&QlnBehaviour::OnDisconnectedFromQuillon); });
}

bool MemoryPeer::OpCustom(uint8_t operationCode, const Hashtable& parameters, bool, uint8_t, bool) {
    if (!QuillonNetwork::connected()) return false;
    if (operationCode == OperationCode::JoinGame) {
        insideLobby = false;
        State = ClientState::Joining;
        arrived.push([this, parameters] { EnterRoom(parameters); });
    } else if (operationCode == OperationCode::Leave) {
        ForgetRoom();
        State = ClientState::Leaving;
        arrived.push([this] {
            QuillonNetwork::Deliver(&QlnBehaviour::OnLeftRoom);
            EnterLobby();
        });
    } else if (operationCode == OperationCode::SetProperties &&
               parameters.Contains(ParameterCode::ExpectedValues)) {
        auto& expected = *parameters.Find<Hashtable>(ParameterCode::ExpectedValues);
        const Hashtable& properties = currentRoom->CustomProperties;
        bool holds = std::ranges::all_of(
            expected, [&](auto& entry) { return properties[entry.first] == entry.second; });
        if (holds)
            arrived.push([this, parameters] {
                TakeRoomProperties(*parameters.Find<Hashtable>(ParameterCode::Properties));
            });
    } else if (operationCode == OperationCode::RaiseEvent) {
        ReceiveEvent(parameters);
    }
    return true;
}

void MemoryPeer::OpCustomInThread(uint8_t operationCode, const Hashtable& parameters, uint8_t channelId,
                                  int) {
    MainThread::Post([=, this] { OpCustom(operationCode, parameters, false, channelId, false); });
}

void MemoryPeer::DispatchIncomingCommands() {
    while (!arrived.empty() && !loadingLevelAndPausedNetwork) {
        auto next = std::move(arrived.front());
        arrived.pop();
        next();
    }
}

void MemoryPeer::EnterLobby() {
    insideLobby = true;
    State = ClientState::JoinedLobby;
    QuillonNetwork::Deliver(&QlnBehaviour::OnJoinedLobby);
}

void MemoryPeer::EnterRoom(const Hashtable& join) {
    currentRoom = std::make_unique<Room>();
    currentRoom->Name = *join.Find<std::string>(ParameterCode::RoomName);
    LocalPlayer->SetID(1);
    mActors[1] = LocalPlayer;
    mMasterClientId = 1;
    State = ClientState::Joined;
    if (auto* properties = join.Find<Hashtable>(ParameterCode::GameProperties))
        TakeRoomProperties(*properties);
    QuillonNetwork::Deliver(&QlnBehaviour::OnJoinedRoom);
}

void MemoryPeer::ForgetRoom() {
    currentRoom.reset();
    mActors.clear();
    mMasterClientId = 0;
}

void MemoryPeer::ReceiveEvent(const Hashtable& event) {
    auto* targets = event.Find<std::vector<int>>(ParameterCode::ActorList);
    auto* group = event.Find<uint8_t>(ParameterCode::ReceiverGroup);
    bool isForMe = targets ? std::ranges::count(*targets, LocalPlayer->ID()) > 0
                           : group && *group != static_cast<uint8_t>(ReceiverGroup::Others);
    if (!isForMe) return;
    arrived.push([event, sender = LocalPlayer->ID()] {
        QuillonNetwork::OnEventCall.Raise("room event", *event.Find<uint8_t>(ParameterCode::Code),
                                          event[ParameterCode::Data], sender);
    });
}

}  // namespace vobrk
