#include "tests/every_panel/ServedPeer.h"

namespace vobrk {

void ServedPeer::Enter(const std::string& name) {
    player.Begin(name);
    LocalPlayer->UserId = player.uid;
    isSecure = insideLobby = true;
    State = ClientState::JoinedLobby;
    service.SendAccount(*service.FindSession(player.uid), ApiMessage::Success);
}

void ServedPeer::Lose() {
    isReachable = isSecure = insideLobby = false;
    State = ClientState::Disconnected;
}

void ServedPeer::Return() {
    isReachable = isSecure = insideLobby = true;
    State = ClientState::JoinedLobby;
    service.SendAccount(*service.FindSession(player.uid), ApiMessage::Success);
}

bool ServedPeer::OpCustom(uint8_t code, const Hashtable& parameters, bool, uint8_t, bool) {
    if (isReachable) player.Ask(code, parameters);
    return isReachable;
}

void ServedPeer::DispatchIncomingCommands() {
    if (lateFrames > 0) {
        lateFrames--;
        return;
    }
    while (auto bytes = player.link.Receive()) player.heard.push_back(Packet::Decode(*bytes));
    for (const Packet& packet : std::exchange(player.heard, {})) {
        auto* message = packet.parameters.Find<std::vector<uint8_t>>(ParameterCode::Data);
        if (isReachable && message && packet.code == EventCode::ReceiveServerData)
            NetSystemManager::OnEvent(packet.code, *message, 0);
    }
}

}  // namespace vobrk
