#include "game/abilities/bullets/BaseBulletMatrix.h"

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Kinds.h"
#include "engine/world/SerializeData.h"
#include "game/abilities/bullets/MoveHelper.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/tables/Bullets.h"
#include "game/core/Conversions.h"
#include "game/core/SerializeDataKey.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/LockstepUtils.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<BaseBulletMatrix> registered;

enum Follow { Nobody, Owner, Target };
constexpr int timeOfAreas = 5;  // stands for areas in addTimeDic, which makes things last longer

}  // namespace

void BaseBulletMatrix::Awake() {
    BaseBullet::Awake();
    liveTime = configDestroyTime;
    auto timeOf = [this](std::string_view key) {
        const std::string* text = data->FindValue(key);
        return text && !text->empty() ? Utils::ToMilliFP(BaseTypeTranslate::ToInt(*text)) : FP();
    };
    endAnimationTime = timeOf(SerializeDataKey::EndAnimTimeKey);
    hitPropertyDestroyDelay = timeOf(SerializeDataKey::HitPropertyDestroyKey);
}

void BaseBulletMatrix::InitSkill() {
    BaseBullet::InitSkill();
    if (!row->BuffSkill.empty() && row->BuffSkill.size() < row->Target.size())
        throw std::runtime_error("each Target has its BuffSkill");
    if (!row->BuffSkill.empty() && row->PenetrateNum == -1)
        throw std::runtime_error("BuffSkill is for whom it meets, and with PenetrateNum -1 that is nobody");
    if (!row->IsChangeTargetWhenTargetDead.empty() && row->IsChangeTargetWhenTargetDead.size() < 4)
        throw std::runtime_error("IsChangeTargetWhenTargetDead has four numbers");
}

void BaseBulletMatrix::Init(const BaseCloneData& baseCloneData) {
    BaseBullet::Init(baseCloneData);
    configDestroyTime = liveTime;
    if (!holder1) return;
    auto times = holder1->addTimeDic.find(timeOfAreas);
    if (times == holder1->addTimeDic.end()) return;
    for (auto& [kind, time] : times->second) {
        if (IsTarget(kind, holder1->Owner(), holder1.Get(), 0)) configDestroyTime += time;
    }
}

bool BaseBulletMatrix::IsSetMove() const { return row->IsFollowPlayer == Nobody; }

void BaseBulletMatrix::Begin() {
    BaseBullet::Begin();
    int mask = 0;
    for (int kind : row->Target) mask |= GetLayerMask(kind);
    fastPhysicsTrigger->layerMask = mask;
    if (row->Target.empty()) fastPhysicsTrigger->Destroy();

    const PropertyHolder* watched = row->IsFollowPlayer == Nobody ? nullptr : Watched();
    if (watched) ShowWith(*watched);
    if (endAnimationTime != 0 && hitPropertyDestroyDelay == 0 &&
        configDestroyTime - endAnimationTime >= FP::EN1) {
        endAnimationTimer.Set([this] { OnEndAnimation(); }, configDestroyTime - endAnimationTime);
    }
}

PropertyHolder* BaseBulletMatrix::Watched() const {
    return PropertyManager::Instance()->GetHolder(row->IsFollowPlayer == Target ? targetHolderIndex
                                                                                : holderIndex);
}

void BaseBulletMatrix::Move() {
    if (isDestroy) return;
    if (row->IsFollowPlayer == Nobody) moveHelper->Update();
    if (isDestroy) return;
    const PropertyHolder* watched = Watched();
    if (!watched || watched->isDead()) {
        if (row->IsDestroyWhenPlayerDead) return Destroy(true);
        if (row->IsFollowPlayer == Target && !row->IsChangeTargetWhenTargetDead.empty()) FindOtherTarget();
    } else if (row->IsFollowPlayer != Nobody) {
        FollowTo(*watched);
    }
}

void BaseBulletMatrix::FollowTo(const PropertyHolder& watched) {
    const LvVector2 way = watched.pos() - lvTransform2D()->position();
    const FP step = moveHelper->curSpeed().magnitude() * LockvaneManager::DeltaTime();
    const bool arrives = step == 0 || way.magnitude() <= step;
    lvTransform2D()->SetPosition(arrives ? watched.pos()
                                         : lvTransform2D()->position() + way.normalized() * step);
    ShowWith(watched);
}

// An area that stays on somebody is shown exactly at their place.
void BaseBulletMatrix::ShowWith(const PropertyHolder& watched) {
    const bool chases = moveHelper->curSpeed() != LvVector2();
    lvTransform2D()->Follow(chases ? nullptr : watched.Owner());
}

void BaseBulletMatrix::FindOtherTarget() {
    const std::vector<int>& search = row->IsChangeTargetWhenTargetDead;  // speed, width, height, interval
    if (LockvaneManager::Time() < nextFindTargetTime) return;
    nextFindTargetTime = LockvaneManager::Time() + Utils::ToMilliFP(search.at(3));
    FastPhysicsManager::BoxCastAllInThread(
        lvTransform2D()->position(), {Utils::ToMilliFP(search[1]), Utils::ToMilliFP(search[2])}, 0,
        [self = LifeRef(this)](const std::vector<FastPhysicsItem*>& items) {
            if (!self || self->isDestroy) return;
            ITargetHolder* nearest = Utils::FindNearestHolder(items, self->lvTransform2D()->position());
            auto* target = dynamic_cast<PropertyHolder*>(nearest);
            if (!target) return;
            self->targetHolderIndex = target->index;
            self->moveHelper->SetBaseMove({self->row->IsChangeTargetWhenTargetDead[0], 0, 0, 0}, 0,
                                          self->spreadDegree, true, self->isDetermineSpreadDegree);
        },
        AimLayerMask());
}

void BaseBulletMatrix::OnFastPhysicsItemEnter(FastPhysicsItem& item, int32_t) {
    PropertyHolder* holder = PropertyHolder::Of(&item);
    if (!holder || holder->isDead()) return;
    if (holder->skillController && !row->BuffSkill.empty()) Give(*holder);
    if (hitPropertyDestroyDelay <= 0 || hitPropertyDestroyTimer.IsSet() || isDestroy) return;
    destroyTimer.Remove();
    hitPropertyDestroyTimer.Set([this] { Destroy(false); }, hitPropertyDestroyDelay);
    OnEndAnimation();
}

// Gives the buffs that the entity doesn't have from this area. It may have refused one because it had the
// same from another area, or one may have ended already.
void BaseBulletMatrix::Give(PropertyHolder& holder) {
    const int index = holder.index;
    std::vector<int> given = buffSkillIndexDic[index];
    given.resize(row->Target.size(), -1);
    for (size_t i = 0; i < row->Target.size(); i++) {
        if (holder.skillController->HasBuffSkill(given[i])) continue;
        if (IsTarget(row->Target[i], holder.Owner(), &holder, 0))
            given[i] = holder.skillController->AddBuffSkill(row->BuffSkill.at(i), holderIndex, 0);
    }
    buffSkillIndexDic[index] = given;
}

void BaseBulletMatrix::OnFastPhysicsItemExit(FastPhysicsItem& item, int32_t) {
    PropertyHolder* holder = PropertyHolder::Of(&item);
    if (!holder || !holder->skillController || (holder->isDead() && !holder->isPlayer())) return;
    auto given = buffSkillIndexDic.find(holder->index);
    if (given == buffSkillIndexDic.end()) return;
    const std::vector<int> buffs = given->second;
    buffSkillIndexDic.erase(holder->index);
    for (int buff : buffs) holder->skillController->DeleteBuffSkill(buff);
}

void BaseBulletMatrix::OnEndAnimation() {
    if (onEndAnimation && !LockvaneManager::IsReconnecting()) onEndAnimation();
}

void BaseBulletMatrix::Destroy(bool isBecauseOfLiveTime) {
    hitPropertyDestroyTimer.Remove();
    endAnimationTimer.Remove();
    BaseBullet::Destroy(isBecauseOfLiveTime);
}

void BaseBulletMatrix::ResetObj() {
    BaseBullet::ResetObj();
    lvTransform2D()->Follow(nullptr);
    nextFindTargetTime = 0;
    buffSkillIndexDic.clear();
}

}  // namespace vobrk
