#include "game/ui/FollowCamera.h"

#include "engine/view/parts/Camera.h"
#include "engine/world/SceneObject.h"
#include "game/core/SerializeDataKey.h"

namespace vobrk {

void Utils::SetCamvoFollow(SceneObject* target, std::optional<float> orthographicSize,
                           bool dontForceSetCenter, std::string_view staticCamera) {
    Camera* camera = Camera::Main();
    if (!camera) return;
    if (dontForceSetCenter) camera->glidesToNext = true;
    camera->follow = staticCamera == SerializeDataKey::StaticCamaraKey ? nullptr : target;
    camera->orthographicSize = orthographicSize.value_or(camera->orthographicSize);
}

SceneObject* Utils::CamvoFollowed() {
    const Camera* camera = Camera::Main();
    return camera ? camera->follow.Get() : nullptr;
}

void Utils::SetCamvoScreen(float screenX, float screenY) {
    if (Camera* camera = Camera::Main()) camera->framing = {screenX, 1 - screenY};
}

void Utils::SetCamvoFramingDontForceSetCenter(bool dontForceSetCenter) {
    if (Camera* camera = Camera::Main()) camera->glidesToNext = dontForceSetCenter;
}

}  // namespace vobrk
