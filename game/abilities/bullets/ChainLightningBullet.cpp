#include "game/abilities/bullets/ChainLightningBullet.h"

#include "engine/base/Kinds.h"
#include "game/battle/Looks.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/config/tables/Bullets.h"
#include "game/core/AudioClipManager.h"
#include "game/core/Collections.h"
#include "game/core/Conversions.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/LockstepUtils.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<ChainLightningBullet> registered;

constexpr int nearest = 5;  // how many entities are considered for each jump

bool CheckLiveHolder(const FastPhysicsItem& item) {
    const PropertyHolder* holder = PropertyHolder::Of(&item);
    return !holder || (!holder->isDead() && !holder->cannotSetAsTarget);
}

}  // namespace

void ChainLightningBullet::Awake() {
    BaseBullet::Awake();
    auto param = [this](int index) { return Utils::TryGetValue(row->MoveParam, index); };
    maxTargets = param(1);
    searchRadius = {Utils::ToMilliFP(param(2)), Utils::ToMilliFP(param(3))};
    isAllAttack = param(4) == 1;
}

void ChainLightningBullet::Begin() {
    BaseBullet::Begin();
    targets.clear();
    FindChainTargets(lvTransform2D()->position());
}

void ChainLightningBullet::FindChainTargets(const LvVector2& centre) {
    curPos = centre;
    FastPhysicsManager::BoxCastAllInThread(
        centre, searchRadius, 0,
        [self = LifeRef(this)](const std::vector<FastPhysicsItem*>& items) {
            if (self && !self->isDestroy) self->OnGetTargets(items);
        },
        AimLayerMask());
}

void ChainLightningBullet::OnGetTargets(const std::vector<FastPhysicsItem*>& items) {
    auto isNext = [this](FastPhysicsItem& item) {
        PropertyHolder* holder = PropertyHolder::Of(&item);
        return holder && !holder->isPlayer() && !Utils::ArrayContain(targets, Ref(holder)) &&
               MeantFor(item) != HitKind::None;
    };
    for (FastPhysicsItem* item :
         Utils::FindNearestN(items, curPos, nearest, [](auto* one) { return CheckLiveHolder(*one); })) {
        if (!isNext(*item)) continue;
        PropertyHolder* holder = PropertyHolder::Of(item);
        const LvVector2 place = holder->pos();  // the hit may destroy the entity
        targets.emplace_back(holder);
        ApplyDamage(*item);
        if (isDestroy) return;
        if (!row->BulletSound.empty() && !LockvaneManager::IsReconnecting()) {
            AudioClipManager::PauseSound(soundIndex);
            soundIndex = AudioClipManager::PlayEffectSound(row->BulletSound, true);
        }
        if (static_cast<int>(targets.size()) < maxTargets) FindChainTargets(place);
        break;
    }
    if (onLeap) onLeap(configDestroyTime);
}

void ChainLightningBullet::ApplyDamage(FastPhysicsItem& item) {
    const HitKind kind = MeantFor(item);
    const LvVector2 direction = GetBeatBackDirection(item), hitPoint = CalculateHitPoint(item, direction);
    const Ref<SceneObject> object = item.Owner();
    const Ref<PropertyHolder> holder = PropertyHolder::Of(&item);
    if (kind == HitKind::Damage) {
        damage->DamageImmediatelyWithoutHandleHolder(holderIndex, direction, item);
    } else {
        damage->AddBloodImmediatelyWithoutHandleHolder(holderIndex, direction, item);
    }
    damage->PlayHitSoundsAndShakeCamera(true, holderIndex);
    if (isDestroy || !object) return;
    const bool fliesOn = FliesOn(kind, *object);
    if (!fliesOn && look) look->OnHit(object.Get(), hitPoint);
    OnHit(object.Get(), hitPoint, kind, holder.Get());
    if (!fliesOn && !isDestroy) lvTransform2D()->SetPosition(hitPoint);
}

HitKind ChainLightningBullet::CanBeDamage(FastPhysicsItem& item) { return MeantFor(item); }

void ChainLightningBullet::OnFastPhysicsItemStay(FastPhysicsItem& item, int32_t triggerIndex) {
    if (isAllAttack) BaseBullet::OnFastPhysicsItemStay(item, triggerIndex);
}

}  // namespace vobrk
