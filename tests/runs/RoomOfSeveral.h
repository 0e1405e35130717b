#pragma once
#include "tests/battle/PeerWithoutNetwork.h"

namespace vobrk {

// The room service for several players in this one process: what anybody writes holds at once.
class RoomOfSeveral : public PeerWithoutNetwork {
public:
    RoomOfSeveral(int players, int device) : PeerWithoutNetwork(players, device) {
        currentRoom = std::make_unique<Room>();
        mMasterClientId = device;
    }
    // What a client writes of itself is this one's now.
    void SitDown(int id) { LocalPlayer = mActors.at(id); }

    bool OpCustom(uint8_t operation, const Hashtable& parameters, bool, uint8_t, bool) override {
        if (operation == OperationCode::SetProperties)
            QuillonNetwork::OnQuillonCustomRoomPropertiesChanged.Raise(
                "room properties", *parameters.Find<Hashtable>(ParameterCode::Properties));
        return true;
    }
    void OpCustomInThread(uint8_t, const Hashtable&, uint8_t, int) override {}
};

}  // namespace vobrk
