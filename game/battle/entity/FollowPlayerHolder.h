#pragma once
#include "game/battle/objects/CloneData.h"
#include "game/core/IPoolObj.h"
#include "game/lockstep/LockvaneBehaviour.h"
#include "game/run/CarryOver.h"

namespace vobrk {

enum class ArmourType { Armour, Mecha };

// Connects an armour or mecha with its wearer. Both are entities; this component is on the armour.
class FollowPlayerHolder : public LockvaneBehaviour, public ICloneObj, public IPoolObj, public IGoesAlone {
public:
    Ref<PropertyHolder> followHolder;  // who wears it
    Ref<PropertyHolder> armourHolder;  // itself
    bool followHolderCanUseWeapon = false;
    ArmourType armourType = ArmourType::Armour;

    void Init(const BaseCloneData& data) override;
    void OnSyncedUpdate() override;
    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override;

protected:
    // followHolderCanUseWeapon, armourType (0 armour, 1 mecha)
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
};

}  // namespace vobrk
