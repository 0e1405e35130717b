#include "game/level/pickup/InsideTriggers.h"

#include <algorithm>

#include "game/battle/entity/PropertyHolder.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

BaseTrigger* InsideTriggers::Of(const FastPhysicsItem& item) {
    auto* trigger = item.customData.As<BaseTrigger>();
    return trigger && trigger->triggerWay == TriggerWay::HolderEnter ? trigger : nullptr;
}

void InsideTriggers::Check(FastPhysicsItem& item, PropertyHolder& holder) {
    BaseTrigger* trigger = Of(item);
    if (!trigger) return;
    const bool isKnown = std::ranges::count(insideTriggerSet, &item);
    if (!AABB::TestOverlap(item.aabb(), holder.fastPhysicsItem->aabb())) {
        if (!isKnown) return;
        std::erase(insideTriggerSet, &item);
        trigger->OnPlayerLeaveTrigger(holder);
        return;
    }
    if (!isKnown) {
        const FP longestStep = FP(3) / 10;
        insideTriggerSet.push_back(&item);
        trigger->OnHolderEnterTrigger(holder, LockvaneManager::Time() - lookedAt < longestStep);
    }
    trigger->Trigger(holder);
}

void InsideTriggers::LeaveOthers(const std::vector<FastPhysicsItem*>& near, PropertyHolder& holder) {
    lookedAt = LockvaneManager::Time();
    std::erase_if(insideTriggerSet, [&](auto& item) {
        if (!item) return true;
        if (std::ranges::count(near, item.Get())) return false;
        if (BaseTrigger* trigger = Of(*item)) trigger->OnPlayerLeaveTrigger(holder);
        return true;
    });
}

}  // namespace vobrk
