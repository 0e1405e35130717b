#pragma once
#include "game/abilities/bullets/BaseBullet.h"

namespace vobrk {

// Jumps from one entity to the next, at most once in each tick. It stops jumping when it has hit enough of
// them, or finds nobody near.
class ChainLightningBullet : public BaseBullet {
public:
    std::vector<Ref<PropertyHolder>> targets;  // those it has hit, in this order

    // For the view: it has jumped, or found nobody. From now on the bolt is shown for this long.
    std::function<void(FP seconds)> onLeap;

    void OnFastPhysicsItemStay(FastPhysicsItem& item, int32_t triggerIndex) override;

protected:
    void Awake() override;
    void Begin() override;
    HitKind CanBeDamage(FastPhysicsItem& item) override;

private:
    void FindChainTargets(const LvVector2& centre);
    void OnGetTargets(const std::vector<FastPhysicsItem*>& items);
    void ApplyDamage(FastPhysicsItem& item);

    int maxTargets = 3;
    LvVector2 searchRadius, curPos;
    bool isAllAttack = false;  // also hits what it touches
};

}  // namespace vobrk
