#pragma once
#include "game/online/QuillonNetwork.h"

namespace vobrk {

// Players who are already in a room, without a network. OpCustom decides what happens to a client's messages.
class PeerWithoutNetwork : public NetworkingPeer {
public:
    PeerWithoutNetwork(int players, int ownId) {
        State = ClientState::Joined;
        for (int id = 1; id <= players; id++) mActors[id] = std::make_shared<QuillonPlayer>(id, id == ownId);
        LocalPlayer = mActors[ownId];
    }

    bool Connect(const std::string&, const std::string&) override { return true; }
    bool Reconnect() override { return true; }
    bool ReconnectAndRejoin() override { return true; }
    void Disconnect() override {}
    bool IsEncryptionAvailable() const override { return false; }
    int RoundTripTime() const override { return 0; }
    void OpCustomInThread(uint8_t operation, const Hashtable& parameters, uint8_t, int) override {
        OpCustom(operation, parameters, false, 0, false);
    }
    void SendOutgoingCommands() override {}
    void DispatchIncomingCommands() override {}
};

}  // namespace vobrk
