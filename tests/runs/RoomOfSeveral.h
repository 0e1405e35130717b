#pragma once
#include "game/online/QuillonNetwork.h"

namespace vobrk {

// The room service for several players in this one process: what anybody writes holds at once.
class RoomOfSeveral : public NetworkingPeer {
public:
    explicit RoomOfSeveral(int players) {
        State = ClientState::Joined;
        currentRoom = std::make_unique<Room>();
        for (int id = 1; id <= players; id++) mActors[id] = std::make_shared<QuillonPlayer>(id, id == 1);
        SitDown(1);
        mMasterClientId = 1;
    }
    void SitDown(int id) {
        LocalPlayer = mActors.at(id);
    }  // what a client writes of itself is this one's now

    bool Connect(const std::string&, const std::string&) override { return true; }
    bool Reconnect() override { return true; }
    bool ReconnectAndRejoin() override { return true; }
    void Disconnect() override {}
    bool IsEncryptionAvailable() const override { return false; }
    int RoundTripTime() const override { return 0; }
    bool OpCustom(uint8_t operation, const Hashtable& parameters, bool, uint8_t, bool) override {
        if (operation == OperationCode::SetProperties)
            QuillonNetwork::OnQuillonCustomRoomPropertiesChanged.Raise(
                "room properties", *parameters.Find<Hashtable>(ParameterCode::Properties));
        return true;
    }
    void OpCustomInThread(uint8_t, const Hashtable&, uint8_t, int) override {}
    void SendOutgoingCommands() override {}
    void DispatchIncomingCommands() override {}
};

}  // namespace vobrk
