#pragma once
#include "game/abilities/bullets/BaseBullet.h"

namespace vobrk {

// Stays where it was made, and hits everything in it again and again. The view plays the beginning until the
// first hit is possible, and the ending once no more hits follow.
class SamaelIceAttBullet : public BaseBullet {
public:
    FP BeginHitTime() const { return beginHitTime; }
    FP destroyTime;  // for this long before its end, it doesn't hit any more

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
