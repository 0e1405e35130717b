#include "game/lockstep/LockstepUtils.h"

#include <algorithm>
#include <cmath>

#include "game/lockstep/LockvaneManager.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk::Utils {

namespace {

template <class Measure>
ITargetHolder* FindLeast(const std::vector<FastPhysicsItem*>& items, Measure measure) {
    ITargetHolder* best = nullptr;
    FP least = FP::MaxValue;
    for (FastPhysicsItem* item : items) {
        auto* holder = dynamic_cast<ITargetHolder*>(item->customData.Get());
        if (!holder || !holder->CanBeTarget()) continue;
        const FP value = measure(holder->Position());
        if (value >= least) continue;
        best = holder;
        least = value;
    }
    return best;
}

// In degrees, below zero when b lies clockwise of a.
float SignedAngle(Vector2 a, Vector2 b) {
    const float lengths = std::sqrt((a.x * a.x + a.y * a.y) * (b.x * b.x + b.y * b.y));
    if (lengths < 1e-15f) return 0;
    const float angle = std::acos(std::clamp((a.x * b.x + a.y * b.y) / lengths, -1.0f, 1.0f)) * 57.29578f;
    return a.x * b.y - a.y * b.x < 0 ? -angle : angle;
}

}  // namespace

int TicksToMillisecond(int ticks) {
    return LvMath::Ceiling(FP(ticks) * LockvaneManager::DeltaTime() * FP::Thousand).AsInt();
}

ITargetHolder* FindMinXHolder(const std::vector<FastPhysicsItem*>& items) {
    return FindLeast(items, [](LvVector2 position) { return position.x; });
}

ITargetHolder* FindNearestHolder(const std::vector<FastPhysicsItem*>& items, LvVector2 pos) {
    return FindLeast(items, [pos](LvVector2 position) { return LvVector2::DistanceSquared(position, pos); });
}

std::vector<FastPhysicsItem*> FindNearestN(const std::vector<FastPhysicsItem*>& items, LvVector2 pos, int n,
                                           const std::function<bool(FastPhysicsItem*)>& otherFilter) {
    std::vector<std::pair<FP, FastPhysicsItem*>> found;
    for (FastPhysicsItem* item : items) {
        if (otherFilter && !otherFilter(item)) continue;
        found.push_back({LvVector2::DistanceSquared(item->lvTransform2D()->position(), pos), item});
    }
    // Stable, so that equally near ones come in the same order everywhere.
    std::ranges::stable_sort(found, {}, [](auto& one) { return one.first; });
    std::vector<FastPhysicsItem*> nearest;
    for (size_t i = 0; i < found.size() && static_cast<int>(i) < n; i++) nearest.push_back(found[i].second);
    return nearest;
}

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
