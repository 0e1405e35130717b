#include "game/view/effects/CameraShake.h"

#include "engine/view/parts/Camera.h"
#include "engine/world/World.h"
#include "game/core/ComponentUtils.h"

namespace vobrk {

void CameraShake::StartShake(float duration, float range, float frequency) {
    Camera* camera = Camera::Main();
    if (!IsShake || !camera) return;
    auto* shake = PluginUtils::GetOrAddComponent<CameraShake>(camera->Owner());
    shake->range = range;
    shake->frequency = frequency;
    shake->shakeEndTime = World::Time().time + duration;
}

void CameraShake::LateUpdate() {
    const double now = World::Time().time;
    Vector2& offset = GetComponent<Camera>()->offset;
    if (now >= shakeEndTime) {
        offset = {};
    } else if (now >= nextShakeTime) {
        nextShakeTime = now + frequency;
        side = -side;
        offset = {0, range * side};
    }
}

}  // namespace vobrk
