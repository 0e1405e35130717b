#pragma once
#include <functional>
#include <queue>

#include "game/online/NetworkingPeer.h"

namespace vobrk {

// A room service for one player inside the process: rooms, their properties and events to
// oneself work; there is nobody else, and no game server answers. Answers come with the next dispatch.
class MemoryPeer : public NetworkingPeer {
public:
    bool Connect(const std::string& serverAddress, const std::string& gameVersion) override;
    bool Reconnect() override { return Connect({}, {}); }
    bool ReconnectAndRejoin() override { return false; }
    void Disconnect() override;
    bool IsEncryptionAvailable() const override { return State == ClientState::JoinedLobby || currentRoom; }
    int RoundTripTime() const override { return 0; }
    bool OpCustom(uint8_t operationCode, const Hashtable& parameters, bool sendReliable, uint8_t channelId,
                  bool encrypt) override;
    void OpCustomInThread(uint8_t operationCode, const Hashtable& parameters, uint8_t channelId,
                          int threadId) override;
    void SendOutgoingCommands() override {}
    void DispatchIncomingCommands() override;

private:
    void EnterLobby();
    void EnterRoom(const Hashtable& join);
    void ForgetRoom();
    void ReceiveEvent(const Hashtable& event);

    std::queue<std::function<void()>> arrived;
};

}  // namespace vobrk
