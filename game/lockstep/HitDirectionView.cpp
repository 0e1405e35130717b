#include "game/lockstep/HitDirectionView.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "game/lockstep/LvCollider2D.h"

namespace vobrk::Utils {

namespace {

// In degrees; below zero if b is clockwise from a.
float SignedAngle(Vector2 a, Vector2 b) {
    const float lengths = std::sqrt((a.x * a.x + a.y * a.y) * (b.x * b.x + b.y * b.y));
    if (lengths < 1e-15f) return 0;
    const float angle = std::acos(std::clamp((a.x * b.x + a.y * b.y) / lengths, -1.0f, 1.0f)) * 57.29578f;
    return a.x * b.y - a.y * b.x < 0 ? -angle : angle;
}

}  // namespace

float CalculateHitPointDirection(const SceneObject* hitTra, const LvCollider2D* beHitCol, float offset) {
    const SceneObject* hit = beHitCol ? beHitCol->Owner() : nullptr;
    if (auto* box = dynamic_cast<const LvBoxCollider2D*>(beHitCol)) {
        // The sides are those of a box that begins at its object.
        auto side = [offset](float point, float begin, float length) {
            return point > begin + length + offset ? 1.0f : point <= begin - offset ? -1.0f : 0.0f;
        };
        const Vector2 point = hitTra->Position(), centre = hit->Position();
        const LvVector2 size = box->trueSize();
        return SignedAngle({1, 0}, {side(point.x, centre.x, size.x.AsFloat()),
                                    side(point.y, centre.y, size.y.AsFloat())}) +
               hit->Rotation();
    }
    if (dynamic_cast<const LvCircleCollider2D*>(beHitCol)) {
        return SignedAngle({1, 0}, hitTra->Position() - hit->Position());
    }
    throw std::invalid_argument("CalculateHitPointDirection 不支持此碰撞类型");
}

}  // namespace vobrk::Utils
