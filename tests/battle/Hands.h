#pragma once
#include "game/battle/control/IInput.h"
#include "game/lockstep/SyncedData.h"

namespace vobrk {

class PropertyHolder;

// What a client sends of a hero who walks as the device says, without a prediction: only how fast it will be.
void SendSpeeds(const PropertyHolder& hero);

// Players at the controls: they run about, shoot at whoever is nearest and use what the room has.
class Hands : public IInput {
public:
    void Update() override;  // for the local player
    LvVector2 Direction1(const LvTransform2D&) const override { return aim; }

    // What a player's own client would send for the next tick: where its hero will be, by a prediction that
    // begins with the first call, or only how fast it is.
    void WritePlaces(PropertyHolder& hero, SyncedData& record);
    void WriteSpeeds(PropertyHolder& hero, SyncedData& record);

private:
    void Act(const PropertyHolder& hero);

    LvVector2 aim;
};

}  // namespace vobrk
