#pragma once

namespace vobrk {

class LvCollider2D;
class SceneObject;

namespace Utils {

// The side from which a hit reaches a collider, in degrees. It uses the places where both are shown.
float CalculateHitPointDirection(const SceneObject* hitTra, const LvCollider2D* beHitCol,
                                 float offset = 0.3f);

}  // namespace Utils
}  // namespace vobrk
