#include "game/battle/damage/Health.h"

#include "engine/base/LvRandom.h"
#include "engine/world/FieldReader.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/entity/BuffEffects.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/rules/PropertyLimitManager.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/core/TextUtils.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

namespace {

int Draw(int least, int most) { return LvRandom::Range(least, most + 1, RandomSeedType::Normal); }
int Multiply(int value, int thousandths) { return Utils::Get1000NumRound(int64_t(value) * thousandths); }

// The list may change while its members act.
void UseAll(const TrackableList<ITriggerSkill*>& skills, const DamageParam& damageParam) {
    const size_t count = skills.size();
    for (size_t i = 0; i < count && i < skills.size(); i++) skills[i]->UseSkill(damageParam);
}
void AddAll(const TrackableList<ITriggerBuffSkill*>& buffs, const DamageParam& damageParam) {
    const size_t count = buffs.size();
    for (size_t i = 0; i < count && i < buffs.size(); i++) buffs[i]->AddBuffSkill(damageParam);
}

struct Hit {
    int damage, criticalChance, criticalDamage, criticalDamageMul;
};

// Adds the attacker's own bonuses. An entity that was drawn away from the players' side has numbers of its
// own instead.
void Strengthen(Hit& hit, PropertyHolder& attacker, const DamageParam& param, bool isAtItself) {
    if (attacker.betrayalStatus && (*attacker.betrayalStatus)[0] == 1) {
        hit.damage = Draw((*attacker.betrayalStatus)[1], (*attacker.betrayalStatus)[2]);
        hit.criticalChance = 0;
    } else if (!isAtItself) {
        hit.criticalDamage = attacker.GetAddCriticalDamge(param);
        hit.criticalDamageMul += attacker.GetAddCriticalDamgeMul(param);
        const int bonus = attacker.GetDamage(param, hit.damage);
        if (attacker.equipmentManager && attacker.equipmentManager->weapon)
            attacker.GetTotalDamageValue(param);
        hit.damage += bonus;
        hit.criticalChance += attacker.GetAddCriticalChange(param);
    }
    const int finalMul = attacker.GetFinalDamageMulByDamageType(param);
    if (finalMul != 1000) hit.damage = Multiply(hit.damage, finalMul);
}

// Uses the skills and buffs that the attacker has for such a hit.
void FollowUp(PropertyHolder& attacker, const DamageParam& param, bool isCritical) {
    UseAll(attacker.attackTriggerSkill, param);
    if (isCritical) UseAll(attacker.criticalTriggerSkill, param);
    AddAll(attacker.attackTriggerBuffSkill, param);
    if (isCritical) AddAll(attacker.criticalTriggerBuffSkill, param);
}

}  // namespace

void BaseHealth::ReadFields(FieldReader& reader) {
    reader.Read("curHp", _curHp);
    reader.Read("curShield", _curShield);
}

void BaseHealth::Awake() {
    fastPhysicsItem = GetComponent<FastPhysicsItem>();
    if (fastPhysicsItem) fastPhysicsItem->customData3 = this;
}

void BaseHealth::OnSyncedStart() { beginDamageTime = LockvaneManager::Time() + FP::EN1; }

void BaseHealth::OnSyncedUpdate() {
    const FP now = LockvaneManager::Time();
    if (recoverShieldTime == 0 || curHP() == 0) return RestHook();
    if (recoverShieldTime > now) return;
    SetCurShield(std::min(curShield() + 1, maxShield));
    auto* character = ComponentCast<CharacterHealth>(this);
    if (character && character->propertyHolder->isPlayer()) {
        Raise(EventName::GameEvent::OnPlayerStateChange, character->propertyHolder);
    }
    onStateChange.Raise("state change");
    recoverShieldTime = curShield() < maxShield ? now + recoverOneShieldTime : FP();
}

void BaseHealth::Damage(const DamageParam& damageParam) {
    if (curHP() + curShield() == 0 || LockvaneManager::Time() < beginDamageTime) return;
    const int dealt = DamageType(damageParam);
    onHurt.Raise("hurt", damageParam, dealt);
    if (dealt > 0) {
        lastBeHurtTick = LockvaneManager::Ticks();
        lastHurtHolderIndex = damageParam.holderIndex;
    }
    onStateChange.Raise("state change");
    if (curHP() == 0) {
        onHpZero.Raise("hp zero");
        OnHPZero(&damageParam);
    } else if (recoverOneShieldTime != -1) {
        RecoverShieldLater();
    }
}

void BaseHealth::RecoverShieldLater() {
    recoverShieldTime = LockvaneManager::Time() + RecoverShieldAfterBeHurtDeltaTime + recoverOneShieldTime;
    WakeHooks();
}

void BaseHealth::SetCurHP(int value) {
    if (_curHp == 0) WakeHooks();
    _curHp = value;
}

int BaseHealth::DamageType(const DamageParam& param) {
    if (isInvincible) return 0;
    Hit hit{Draw(param.damageMin, param.damageMax), param.criticalChance, 0, param.criticalDamageMul};
    PropertyHolder* attacker = PropertyManager::Instance()->GetHolder(param.holderIndex);
    if (attacker) {
        auto* character = ComponentCast<CharacterHealth>(this);
        Strengthen(hit, *attacker, param, character && character->propertyHolder == attacker);
    }
    const bool isCritical = hit.criticalChance != 0 && Draw(0, 999) < hit.criticalChance;
    if (isCritical) {
        const int limit = PropertyLimitManager::CriticalDamageMulLimit;
        hit.damage = Multiply(hit.damage, std::min(hit.criticalDamageMul, limit)) + hit.criticalDamage;
    }

    int ofMaxHP = 0;
    if (param.damageMaxHp != 0) {
        ofMaxHP = FP::RoundTraditional(FP(maxHP) * Utils::ToMilliFP(param.damageMaxHp)).AsInt();
        if (ofMaxHP > 0) ofMaxHP = std::min(ReduceDamage(param, ofMaxHP), ofMaxHP);
    }
    int damage = ReduceDamage(param, hit.damage);
    if (ofMaxHP > 0) damage += std::min(ofMaxHP, PropertyLimitManager::PercentDamageHPLimit);
    const int dealt = damage < 0 ? 1 : damage;
    if (damage != 0) {
        if (!beHurtEventName.empty()) Raise(beHurtEventName, dealt, isCritical, attacker);
        if (attacker && !attacker->isDead()) FollowUp(*attacker, param, isCritical);
    }

    // A shield absorbs the whole hit, however strong it is.
    if (curShield() != 0) {
        SetCurShield(std::max(curShield() - dealt, 0));
    } else {
        DamageHp(dealt);
        if (curHP() < 0) SetCurHP(0);
    }
    return dealt;
}

void BaseHealth::OnHPZero(const DamageParam*) { GameResourceManager::SyncDestroy(Owner()); }

void BaseHealth::ResetObj() {
    recoverShieldTime = 0;
    onHurt.Clear();
    onHpZero.Clear();
    onStateChange.Clear();
    isInvincible = false;
    lastBeHurtTick = 0;
    lastHurtHolderIndex = 0;
    SetCurHP(0);
    SetCurShield(0);
}

}  // namespace vobrk
