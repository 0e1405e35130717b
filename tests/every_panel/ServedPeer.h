#pragma once
#include "game/protocol/ApiMessage.h"
#include "tests/game/account/AccountFixture.h"
#include "tests/service/Player.h"

namespace vobrk {

// Passes the game's messages to a service in the same process, and its answers back in the next frame. There
// is no login and no room: the account is there from the start.
class ServedPeer : public SilentPeer {
public:
    explicit ServedPeer(Service& service) : service(service), player(service) {}

    void Enter(const std::string& name);
    void Lose();
    void Return();
    bool OpCustom(uint8_t code, const Hashtable& parameters, bool, uint8_t, bool) override;
    int lateFrames = 0;  // until the next answers come
    void DispatchIncomingCommands() override;

private:
    Service& service;
    Player player;
};

}  // namespace vobrk
