#include "game/battle/entity/FollowPlayerHolder.h"

#include "engine/base/Kinds.h"
#include "engine/base/Log.h"
#include "engine/world/FieldReader.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

static const Kinds<Component>::Of<FollowPlayerHolder> registered;

void FollowPlayerHolder::ReadFields(FieldReader& reader) {
    reader.Read("followHolderCanUseWeapon", followHolderCanUseWeapon);
    reader.Read("armourType", armourType);
}

void FollowPlayerHolder::Awake() { armourHolder = GetComponent<PropertyHolder>(); }

void FollowPlayerHolder::Init(const BaseCloneData& data) {
    auto* record = dynamic_cast<const PropertyHolderCloneData*>(&data);
    if (!record || !record->holder) return Log::Error("FollowEffect {0}: nobody wears it", Owner()->name);
    followHolder = record->holder;
    armourHolder->isArmourHolder = true;
    armourHolder->armourData = followHolder->armourData = this;
    Owner()->SetParent(followHolder->Owner(), false);
    Owner()->localPosition = {};
    lvTransform2D()->Follow(followHolder->Owner());
    if (armourType == ArmourType::Mecha) followHolder->SetArmourholdStateShowOrHide(false);
}

void FollowPlayerHolder::OnSyncedUpdate() {
    if (followHolder) lvTransform2D()->SetPosition(followHolder->lvTransform2D()->position());
}

void FollowPlayerHolder::ResetObj() {
    lvTransform2D()->Follow(nullptr);
    if (followHolder) Owner()->SetParent(nullptr);
    followHolder = nullptr;
}

}  // namespace vobrk
