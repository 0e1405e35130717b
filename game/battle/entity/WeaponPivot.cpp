#include "game/battle/entity/WeaponPivot.h"

#include "engine/base/Kinds.h"
#include "game/battle/skills/TransformRowData.h"
#include "game/config/tables/Skins.h"
#include "game/core/Conversions.h"
#include "game/lockstep/LvFollowTransform2D.h"

namespace vobrk {

static const Kinds<Component>::Of<WeaponPivot> registered;

void WeaponPivot::Awake() {
    SceneObject* child = Owner()->Find("Weapon_RotateByDirection1");
    pivot = child ? child->GetComponent<LvFollowTransform2D>() : nullptr;
    if (pivot) defaultWeaponPos = pivot->localPosition();
    weaponPosArray.fill(defaultWeaponPos);
}

void WeaponPivot::Wear(const SkinConfigRow* row) {
    if (!pivot || !row || row->WeaponHeight == 0) return;
    pivot->SetLocalPosition({defaultWeaponPos.x, Utils::ToMilliFP(row->WeaponHeight)});
}

void WeaponPivot::Transform(const TransformRowData& transformRowData, bool isShouldSave) {
    if (!pivot) return;
    if (isShouldSave) weaponPosArray.at(transformRowData.type) = pivot->localPosition();
    pivot->SetLocalPosition(defaultWeaponPos);
}

void WeaponPivot::TransformReset(int type) {
    if (pivot) pivot->SetLocalPosition(weaponPosArray.at(type));
}

}  // namespace vobrk
