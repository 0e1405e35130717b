#pragma once
#include <functional>

#include "game/battle/damage/Damage.h"
#include "game/battle/damage/FastPhysicsCastItem.h"

namespace vobrk {

class IAttackLayerMask;
struct SkinConfigRow;

// Hits everything in a shape. The functions that are passed in here are called later, so they must hold no
// references that may have become invalid by then.
class CastDamage : public BaseDamage {
public:
    // The attacker may be null if the attack goes on after its death.
    using GetParam = std::function<ParamData(PropertyHolder*)>;
    using GetAttackLayerMask = std::function<const IAttackLayerMask*(PropertyHolder*)>;
    using GetBeatBackArray = std::function<std::vector<LvVector2>(const std::vector<FastPhysicsItem*>&)>;

    // By number, as rows name the shape: 1 a rectangle forwards, 2 a circle, 3 a rectangle about its centre,
    // 4 a sector; all others are circles.
    static std::shared_ptr<CastDamage> Create(int collisionType);

    virtual const BaseFastPhysicsCastItem& castItem() const = 0;

    // Hits after the delay that the damage has, from where the attacker is then.
    virtual void Damage(int holderIndex, GetParam getParamFunc, GetAttackLayerMask getAttackLayerMask,
                        const SkinConfigRow* skinRow);

    // The same for a trap or bullet, which may outlive its attacker. When the trap or bullet is gone,
    // getObjIndex returns 0 or another number than before.
    virtual void DamageWithoutHolderHandle(int holderIndex, GetParam getParamFunc,
                                           GetBeatBackArray getBeatBackArray,
                                           GetAttackLayerMask getAttackLayerMask,
                                           const SkinConfigRow* skinRow, std::function<int()> getObjIndex);

    // At once, while a skill moves its user.
    void DamageForMoveSkill(int holderIndex, const ParamData& paramData,
                            GetAttackLayerMask getAttackLayerMask, std::function<bool()> isStopFunc,
                            std::function<bool(FastPhysicsItem&)> canDamage, const SkinConfigRow* skinRow);

private:
    struct Answer;
};

template <class CastItem>
class ShapeDamage : public CastDamage {
public:
    const BaseFastPhysicsCastItem& castItem() const override { return _castItem; }

private:
    CastItem _castItem;
};

using CircleDamage = ShapeDamage<CircleFastPhysicsCastItem>;
using RectCenterDamage = ShapeDamage<RectCenterFastPhysicsCastItem>;
using RectDamage = ShapeDamage<RectFastPhysicsCastItem>;
using SectorDamage = ShapeDamage<SectorFastPhysicsCastItem>;

}  // namespace vobrk
