#include "game/online/LinkedPeer.h"

#include <algorithm>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/EnumName.h"
#include "engine/base/Log.h"
#include "game/online/QuillonNetwork.h"

namespace vobrk {

namespace {

constexpr double longestSilence = 10;  // seconds

// On the way to the lobby, into a room or out of one: the player can do nothing until the server answers.
bool WaitsForServer(ClientState state) {
    switch (state) {
        case ClientState::ConnectingToMasterserver:
        case ClientState::ConnectedToMaster:
        case ClientState::Authenticating:
        case ClientState::Joining:
        case ClientState::Leaving:
            return true;
        default:
            return false;
    }
}

}  // namespace

bool LinkedPeer::Connect(const std::string& serverAddress, const std::string& version) {
    if (!link) return false;
    address = serverAddress;
    gameVersion = version;
    isEncrypted = isRejoining = isFetchingFriendList = false;
    State = ClientState::ConnectingToMasterserver;
    silence = 0;
    link->Open(address);
    return true;
}

bool LinkedPeer::Reconnect() { return State == ClientState::Disconnected && Connect(address, gameVersion); }

bool LinkedPeer::ReconnectAndRejoin() {
    if (enterRoomParamsCache.RoomName.empty() || !Reconnect()) return false;
    return isRejoining = true;
}

void LinkedPeer::Disconnect() {
    bool isConnecting = State == ClientState::ConnectingToMasterserver;
    if (!link || !(isConnecting || QuillonNetwork::connected())) return;
    State = ClientState::Disconnecting;
    link->Close();
}

bool LinkedPeer::OpCustom(uint8_t operationCode, const Hashtable& parameters, bool sendReliable,
                          uint8_t channelId, bool encrypt) {
    if (!link || link->GetState() != Link::State::Open || (encrypt && !isEncrypted)) return false;
    // The lockstep has begun to listen.
    if (operationCode == OperationCode::RaiseEvent &&
        parameters.Get<uint8_t>(ParameterCode::Code, 0) == EventCode::SyncedGameStartCode) {
        ticks.Begin();
    }
    Packet request{Packet::Kind::Request, operationCode, parameters};
    link->Send(request.Encode(), {sendReliable, channelId, encrypt});
    return true;
}

void LinkedPeer::OpCustomInThread(uint8_t operationCode, const Hashtable& parameters, uint8_t channelId,
                                  int threadId) {
    if (!link || !QuillonNetwork::connected()) {
        return Log::Error("Cannot send op: {0} Not connected. PeerState: {1}", operationCode,
                          EnumName(State.load()));
    }
    if (channelId >= Link::channelCount) {
        return Log::Error("Cannot send op: Selected channel ({0})>= channelCount ({1}).", channelId,
                          Link::channelCount);
    }
    Packet request{Packet::Kind::Request, operationCode, parameters};
    Contained("sending", [&] { link->SendInThread(request.Encode(), channelId, threadId); });
}

void LinkedPeer::SendOutgoingCommands() {
    if (link) link->Flush();
}

void LinkedPeer::DispatchIncomingCommands() {
    if (!link) return;
    if (State == ClientState::ConnectingToMasterserver && link->GetState() == Link::State::Open) {
        State = ClientState::ConnectedToMaster;
        silence = 0;  // the way there may have taken long
        QuillonNetwork::Deliver(&QlnBehaviour::OnConnectedToQuillon);
        OpCustom(OperationCode::ExchangeKeysForEncryption, {{ParameterCode::Data, link->MakeKey()}}, true, 0,
                 false);
    }
    bool hasHeard = false;
    while (!loadingLevelAndPausedNetwork) {
        auto packet = link->Receive();
        if (!packet) {
            AskForTicks();
            NoticeSilence(hasHeard);
            return NoticeLostLink();
        }
        hasHeard = true;
        Contained("room client", [&] { Take(Packet::Decode(std::move(*packet))); });
    }
    silence = 0;
}

void LinkedPeer::AskForTicks() {
    if (auto missing = ticks.Missing(Clock::Seconds(), link->RoundTripTime() / 1000.0))
        OpCustom(TickRun::question, {{ParameterCode::Data, *missing}}, false, 0, false);
}

// A server that says nothing for too long counts as lost.
void LinkedPeer::NoticeSilence(bool hasHeard) {
    constexpr double longestFrame = 1;  // a device that slept has heard nothing, whatever was said
    const double now = Clock::Seconds(), passed = std::min(now - std::exchange(lookedAt, now), longestFrame);
    silence = hasHeard || !WaitsForServer(State) ? 0 : silence + passed;
    if (silence < longestSilence) return;
    Log::Warning("the room service has been silent for too long: {0}", EnumName(State.load()));
    link->Close();
}

void LinkedPeer::NoticeLostLink() {
    if (link->GetState() != Link::State::Closed || State == ClientState::PeerCreated ||
        State == ClientState::Disconnected)
        return;
    ClientState before = State.exchange(ClientState::Disconnected);
    ForgetRoom();
    insideLobby = isEncrypted = false;
    if (before == ClientState::ConnectingToMasterserver) {
        QuillonNetwork::Deliver(&QlnBehaviour::OnFailedToConnectToQuillon,
                                DisconnectCause::ExceptionOnConnect);
    } else if (before != ClientState::Disconnecting) {
        QuillonNetwork::Deliver(&QlnBehaviour::OnConnectionFail, DisconnectCause::DisconnectByClientTimeout);
    }
    QuillonNetwork::Deliver(&QlnBehaviour::OnDisconnectedFromQuillon);
}

void LinkedPeer::Take(const Packet& packet) {
    if (State == ClientState::Disconnecting) return;
    if (packet.kind == Packet::Kind::Response) {
        TakeResponse(packet);
    } else if (packet.kind == Packet::Kind::Event) {
        TakeEvent(packet.code, packet.parameters);
    }
}

}  // namespace vobrk
