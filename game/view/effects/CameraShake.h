#pragma once
#include "engine/world/Component.h"

namespace vobrk {

// Moves the camera up and down for a moment. The first shake adds it to the camera.
class CameraShake : public Component {
public:
    static inline bool IsShake = true;  // the player's setting

    // Seconds, units, and seconds from one side to the other.
    static void StartShake(float duration, float range, float frequency);

private:
    void LateUpdate() override;

    float range = 0, frequency = 0;
    double shakeEndTime = 0, nextShakeTime = 0;
    float side = 1;
};

}  // namespace vobrk
