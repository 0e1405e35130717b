#pragma once
#include "game/battle/control/IInput.h"
#include "game/lockstep/SyncedData.h"

namespace vobrk {

class PropertyHolder;

// Sends what a client sends that makes no prediction: not the hero's place, only how fast it will be.
void SendSpeeds(const PropertyHolder& hero);

// Plays like people: runs about, shoots at the nearest foe and uses what the room has.
class Hands : public IInput {
public:
    void Update() override;  // for the local player
    LvVector2 Direction1(const LvTransform2D&) const override { return aim; }

    // Write what a player's own client would send for the next tick. The first sends where the hero will be,
    // by a prediction that begins with the first call. The second sends only its speeds.
    void WritePlaces(PropertyHolder& hero, SyncedData& record);
    void WriteSpeeds(PropertyHolder& hero, SyncedData& record);

private:
    void Act(const PropertyHolder& hero);

    LvVector2 aim;
};

}  // namespace vobrk
