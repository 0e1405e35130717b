#include "game/view/effects/CameraShake.h"

#include "engine/base/Kinds.h"
#include "engine/view/parts/Camera.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"
#include "game/core/ComponentUtils.h"
#include "game/core/IPoolObj.h"

namespace vobrk {

namespace {

// Part of an effect that shakes the camera.
class ShakeCamera : public Component, public IPoolObj {
public:
    void PoolStartImmediately() override {}
    void PoolStart() override { CameraShake::StartShake(shakeDuration, shakeRange, shakeFrequency); }
    void ResetObj() override {}

protected:
    void ReadFields(FieldReader& reader) override {
        reader.Read("shakeRange", shakeRange);
        reader.Read("shakeFrequency", shakeFrequency);
        reader.Read("shakeDuration", shakeDuration);
    }
    void Start() override { PoolStart(); }

private:
    float shakeRange = 0.4f, shakeFrequency = 0.05f, shakeDuration = 0.4f;
};
const Kinds<Component>::Of<ShakeCamera> shakeCamera;

}  // namespace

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
