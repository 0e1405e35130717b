#pragma once
#include "game/protocol/ApiMessage.h"
#include "tests/game/account/AccountFixture.h"
#include "tests/service/Player.h"

namespace vobrk {

// Brings what the game says to a service in the same process, and its answers back with the next frame. There
// is no login and no room: the account is there.
class ServedPeer : public SilentPeer {
public:
    explicit ServedPeer(Service& service) : service(service), player(service) {}

    void Enter(const std::string& name) {
        player.Begin(name);
        LocalPlayer->UserId = player.uid;
        isSecure = insideLobby = true;
        State = ClientState::JoinedLobby;
        service.SendAccount(*service.FindSession(player.uid), ApiMessage::Success);
    }
    void Lose() {
        isReachable = isSecure = insideLobby = false;
        State = ClientState::Disconnected;
    }
    void Return() {
        isReachable = isSecure = insideLobby = true;
        State = ClientState::JoinedLobby;
        service.SendAccount(*service.FindSession(player.uid), ApiMessage::Success);
    }
    bool OpCustom(uint8_t code, const Hashtable& parameters, bool, uint8_t, bool) override {
        if (isReachable) player.Ask(code, parameters);
        return isReachable;
    }
    int lateFrames = 0;  // until the next answers come
    void DispatchIncomingCommands() override {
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

private:
    Service& service;
    Player player;
};

}  // namespace vobrk
