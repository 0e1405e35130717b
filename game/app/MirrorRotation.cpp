#include "game/app/MirrorRotation.h"

#include "engine/view/parts/SpriteRenderer.h"
#include "game/core/Angles.h"

namespace vobrk::Utils {

void SetTransformRotationZAndAutoSetChildMirrorRotation(float rotationZ, SceneObject* targetTra,
                                                        const std::vector<SceneObject*>& rotateTraArray) {
    const float z = NormalDegree(rotationZ);
    targetTra->localRotation += z - targetTra->Rotation();
    const bool pointsRight = z >= -90 && z <= 90;
    for (SceneObject* child : rotateTraArray) {
        child->localScale = {pointsRight ? 1.0f : -1.0f, 1};
        child->localRotation = pointsRight ? 0.0f : z > 0 ? 180.0f : -180.0f;
    }
}

void SetTransformRotationZAndAutoSetChildMirrorRotation(float rotationZ, SceneObject* targetTra) {
    std::vector<SceneObject*> sprites;
    for (auto* sprite : targetTra->GetComponentsInChildren<SpriteRenderer>(true))
        sprites.push_back(sprite->Owner());
    SetTransformRotationZAndAutoSetChildMirrorRotation(rotationZ, targetTra, sprites);
}

}  // namespace vobrk::Utils
