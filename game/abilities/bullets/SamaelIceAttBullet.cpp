#include "game/abilities/bullets/SamaelIceAttBullet.h"

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "game/battle/Looks.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/config/tables/Bullets.h"
#include "game/core/AudioClipManager.h"
#include "game/core/MilliFields.h"
#include "game/lockstep/FastPhysicsItem.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<SamaelIceAttBullet> registered;
}

void SamaelIceAttBullet::ReadFields(FieldReader& reader) {
    BaseBullet::ReadFields(reader);
    ReadMilli(reader, "destroyTime", destroyTime);
}

void SamaelIceAttBullet::Begin() {
    if (!row->BulletSound.empty()) soundIndex = AudioClipManager::PlayEffectSound(row->BulletSound, true);
    InitSkillTime();
    destroyTimer.Set([this] { Destroy(true); }, configDestroyTime);
    const FP now = LockvaneManager::Time();
    beginTime = now + beginHitTime;
    endDontHitTime = destroyTime == 0 ? FP::MaxValue : now + configDestroyTime - destroyTime;
    if (look) look->OnSyncedStart();
}

HitKind SamaelIceAttBullet::CanBeDamage(FastPhysicsItem& item) {
    if (LockvaneManager::Time() >= endDontHitTime) return HitKind::None;
    const HitKind kind = BaseBullet::CanBeDamage(item);
    // It hits the same one only from time to time, whatever its row says.
    return kind != HitKind::None && row->PenetrateNum <= 0 && !IsTimeToHit(item) ? HitKind::None : kind;
}

void SamaelIceAttBullet::OnFastPhysicsItemStay(FastPhysicsItem& item, int32_t) {
    const HitKind kind = CanBeDamage(item);
    if (kind != HitKind::Damage && kind != HitKind::Heal) return;
    const LvVector2 center = fastPhysicsTrigger->pos(), size = fastPhysicsTrigger->size,
                    direction = (item.pos() - center).normalized();
    const Ref<SceneObject> object = item.Owner();
    const Ref<PropertyHolder> holder = item.customData.As<PropertyHolder>();
    if (kind == HitKind::Damage) {
        damage->DamageImmediatelyWithoutHandleHolder(holderIndex, direction, item);
    } else {
        damage->AddBloodImmediatelyWithoutHandleHolder(holderIndex, direction, item);
    }
    if (isDestroy || !object) return;
    OnHit(object.Get(), center + direction * ((size.x + size.y) * FP::Quarter), kind, holder.Get());
}

}  // namespace vobrk
