#include "game/lockstep/LockstepUtils.h"

#include <algorithm>

#include "game/lockstep/LockvaneManager.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk::Utils {

namespace {

template <class Measure>
ITargetHolder* FindLeast(const std::vector<FastPhysicsItem*>& items, Measure measure) {
    ITargetHolder* best = nullptr;
    FP least = FP::MaxValue;
    for (FastPhysicsItem* item : items) {
        if (item->isCorpse()) continue;  // skips corpses first, since they are most of a crowd
        auto* holder = item->customData.As<ITargetHolder>();
        if (!holder || !holder->CanBeTarget()) continue;
        const FP value = measure(holder->Position());
        if (value >= least) continue;
        best = holder;
        least = value;
    }
    return best;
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
        const LvTransform2D* place = item->lvTransform2D();  // none for a part that follows its parent
        const LvVector2 position = place ? place->position() : item->pos();
        found.push_back({LvVector2::DistanceSquared(position, pos), item});
    }
    // A stable sort, so that equally near ones come in the same order on every client.
    std::ranges::stable_sort(found, {}, [](auto& one) { return one.first; });
    std::vector<FastPhysicsItem*> nearest;
    for (size_t i = 0; i < found.size() && static_cast<int>(i) < n; i++) nearest.push_back(found[i].second);
    return nearest;
}

}  // namespace vobrk::Utils
