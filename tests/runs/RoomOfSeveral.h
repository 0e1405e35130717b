#pragma once
#include "tests/battle/PeerWithoutNetwork.h"

namespace vobrk {

// Takes the place of the room service for several players in this one process: whatever a player writes holds
// at once.
class RoomOfSeveral : public PeerWithoutNetwork {
public:
    RoomOfSeveral(int players, int device) : PeerWithoutNetwork(players, device) {
        currentRoom = std::make_unique<Room>();
        mMasterClientId = device;
    }
    // From now on the client writes in the name of this player.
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
