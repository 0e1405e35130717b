#pragma once
#include "game/abilities/bullets/BaseBullet.h"

namespace vobrk {

// Stays where it was made and hits whatever is in it, over and over. Its view plays the beginning until it
// hits, and the end from when it does no more.
class SamaelIceAttBullet : public BaseBullet {
public:
    FP BeginHitTime() const { return beginHitTime; }
    FP destroyTime;  // before its end, from when on it hits no more

    void OnFastPhysicsItemEnter(FastPhysicsItem&, int32_t) override {}
    void OnFastPhysicsItemStay(FastPhysicsItem& item, int32_t triggerIndex) override;

protected:
    void ReadFields(FieldReader& reader) override;
    bool isStatic() const override { return true; }
    void Begin() override;
    void Move() override {}
    HitKind CanBeDamage(FastPhysicsItem& item) override;

private:
    FP endDontHitTime;
};

}  // namespace vobrk
