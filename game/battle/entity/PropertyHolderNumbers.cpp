// Calculates an entity's numbers, with everything that changes them.
#include <algorithm>

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/LvRandom.h"
#include "game/battle/Looks.h"
#include "game/battle/buffs/BuffSkillContainer.h"
#include "game/battle/control/BaseAIController.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/BuffEffects.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/battle/rules/PropertyLimitManager.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/tables/BuffSkills.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Skills.h"
#include "game/core/Conversions.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/LvCollider2D.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

namespace {

using ByType = PropertyModifiers::ByType;
using Limits = PropertyLimitManager;

template <class T>
T SumOfTypes(const TrackableDictionary<int, T>& values, const std::vector<int>& types) {
    T sum{};
    for (int type : types) {
        if (auto value = values.find(type); value != values.end()) sum += value->second;
    }
    return sum;
}

// The entity whose buffs strengthen the attacker. Nobody, if a buff hits its own bearer.
const PropertyHolder* Target(CauseDamageType cause, const FastPhysicsItem* beHurtCol) {
    return cause == CauseDamageType::HitSelfBuffSkill ? nullptr : PropertyHolder::Of(beHurtCol);
}
const PropertyHolder* Target(const DamageParam& param) {
    return Target(param.causeDamageType, param.beHurtCol.Get());
}

int SumOfBuffs(const ByType& values, const PropertyHolder* target) {
    int sum = 0;
    if (!target) return sum;
    for (auto& [buffType, value] : values) {
        if (target->ContainsBuffSkillType(buffType)) sum += value;
    }
    return sum;
}

int FindOr0(const TrackableDictionary<std::string, int>& values, int itemType, const std::string& config) {
    if (values.empty()) return 0;  // as for nearly every entity
    auto value = values.find(Text("{0}${1}", itemType, config));
    return value == values.end() ? 0 : value->second;
}

}  // namespace

void PropertyHolder::CalculateProperty(const PropertyConfigRow* row) {
    curCalculatePropertyRow = row;
    speed = Utils::ToMilliFP(row->BaseMoveSpeed);
    decayTime = Utils::ToMilliFP(row->DecayTime);
    beHurtDecayTime = Utils::ToMilliFP(row->BeHurtDecayTime);
    minTriggerRebound = Utils::ToMilliFP(row->MinTriggerRebound);
    reboundParam = Utils::ToMilliFP(row->ReboundParam);
    dodgeProbaility = row->DodgeProbability;
    attack = row->Attack;
    RefreshSatisfied(CheckType::MoveSpeed);
    RefreshSatisfied(CheckType::DodgeProbability);
}

FP PropertyHolder::GetSpeed() const {
    if (addSpeed < -1000) return 0;
    if (isUseFollowHolderIndexSpeed && baseBehaviourTree) {
        const PropertyHolder* master =
            PropertyManager::Instance()->GetHolder(baseBehaviourTree->followTargetIndex);
        if (master && master != this) return master->GetSpeed();
    }
    FP least;
    if (speed != 0) least = SceneName::IsDreamDramaMap() ? FP::EN2 : Limits::MoveSpeedLimitMin;
    return FP::Max(least, FP::Min(speed + addSpeed, Limits::MoveSpeedLimit));
}

int PropertyHolder::GetDodgeProbaility() const {
    return std::min(dodgeProbaility + addDodgeProbaility, Limits::DodgeLimit);
}

void PropertyHolder::RefreshScale(bool needTween) {
    bulletScaleMul = FP::Min(1 + addBulletScaleMul + addScaleMul, Limits::BulletScaleLimit);
    scaleMul = FP::Min(1 + addScaleMul, Limits::CharacterScaleLimit);
    if (renderController) renderController->SetScale(scaleMul, needTween);
    SetColliderScale();
    RefreshSatisfied(CheckType::ScaleAddDamege);
}

void PropertyHolder::SetColliderScale() {
    if (fastPhysicsItem) fastPhysicsItem->SetSize(itemSize * scaleMul);
    LvCollider2D* collider = lvCollider2D();
    if (auto* circle = dynamic_cast<LvCircleCollider2D*>(collider))
        circle->SetRadius(colliderRadius * scaleMul);
    if (auto* box = dynamic_cast<LvBoxCollider2D*>(collider)) box->SetSize(colliderSize * scaleMul);
    lvTransform2D()->scale = LvVector2(1, 1) * scaleMul;
}

FP PropertyHolder::GetAddReduceDamagePercent(const DamageParam& param) const {
    return addReduceDamagePercent + SumOfTypes(reduceDamagePercentDic, param.damageType);
}

// What it adds as the attacker.

int PropertyHolder::GetDamageInternal(int curDamage, const std::vector<int>& damageType,
                                      CauseDamageType cause, const FastPhysicsItem* beHurtCol) const {
    const PropertyHolder* target = Target(cause, beHurtCol);
    const int mul = addDamgeMul + SumOfTypes(addDamageMulDamageTypeDic, damageType) +
                    SumOfBuffs(addDamageMulBuffTypeDic, target);
    int bonus = addDamage + attack;
    if (mul != 0) bonus += Utils::Get1000NumRound(curDamage * std::min(mul, Limits::DamageMulLimit));
    bonus += SumOfTypes(addDamageByDamageTypeDic, damageType) + SumOfBuffs(addDamageByBuffTypeDic, target);
    if (health) {
        bonus += Utils::Get1000NumRound(bloodMaxAddDamgeMul * health->maxHP +
                                        shieldMaxAddDamageMul * health->maxShield);
    }
    return bonus;
}

int PropertyHolder::GetDamage(const DamageParam& param, int curDamage) const {
    const FastPhysicsItem* hurt = param.beHurtCol.Get();
    const int bonus = GetDamageInternal(curDamage, param.damageType, param.causeDamageType, hurt);
    if (param.damageWeaponMul == 0) return bonus;
    if (addDamageByFollowHolderMin != -1) {
        int end = addDamageByFollowHolderMax + 1;
        if (end == addDamageByFollowHolderMin) end++;
        const int damage = LvRandom::Range(addDamageByFollowHolderMin, end, RandomSeedType::Normal);
        return bonus + Utils::Get1000NumRound(damage * param.damageWeaponMul);
    }
    const SkillConfigRow* weapon = equipmentManager ? equipmentManager->GetCurWeaponSkillRow() : nullptr;
    if (!weapon) return bonus;
    int damage = LvRandom::Range(weapon->Damage.at(1), weapon->Damage.at(2) + 1, RandomSeedType::Normal);
    damage += GetDamageInternal(damage, weapon->DamageType, param.causeDamageType, hurt);
    return bonus + Utils::Get1000NumRound(param.damageWeaponMul * damage);
}

int PropertyHolder::GetAddCriticalChange(const std::vector<int>& damageType) const {
    return addCriticalChange + SumOfTypes(addCriticalChanceByDamageType, damageType);
}
int PropertyHolder::GetAddCriticalChange(const DamageParam& param) const {
    return GetAddCriticalChange(param.damageType) + SumOfBuffs(addCriticalChanceByBuffType, Target(param));
}
int PropertyHolder::GetAddCriticalDamge(const DamageParam& param) const {
    return addCriticalDamge + SumOfTypes(addCriticalDamageByDamageType, param.damageType) +
           SumOfBuffs(addCriticalDamageByBuffType, Target(param));
}
int PropertyHolder::GetAddCriticalDamgeMul(const std::vector<int>& damageType) const {
    return addCriticalDamageMul + SumOfTypes(addCriticalDamageMulByDamageType, damageType);
}
int PropertyHolder::GetAddCriticalDamgeMul(const DamageParam& param) const {
    return GetAddCriticalDamgeMul(param.damageType) +
           SumOfBuffs(addCriticalDamageMulByBuffType, Target(param));
}
int PropertyHolder::GetFinalDamageMulByDamageType(const DamageParam& param) const {
    return 1000 + SumOfTypes(addFinalDamageMulByDamageTypeDic, param.damageType);
}

void PropertyHolder::GetTotalDamageValue(const DamageParam& param) {
    TotalDamage = {};
    const SkillConfigRow* weapon = equipmentManager ? equipmentManager->GetCurWeaponSkillRow() : nullptr;
    if (!weapon) return;
    for (int i : {0, 1}) {
        const int damage = weapon->Damage.at(i + 1);
        TotalDamage[i] = damage + GetDamageInternal(damage, weapon->DamageType, param.causeDamageType,
                                                    param.beHurtCol.Get());
        if (param.damageWeaponMul != 0) {
            TotalDamage[i] = Utils::Get1000NumRound(TotalDamage[i] * param.damageWeaponMul);
        }
    }
}

std::array<int, 2> PropertyHolder::GetDamageValue() {
    const SkillConfigRow* weapon = equipmentManager ? equipmentManager->GetCurWeaponSkillRow() : nullptr;
    if (!weapon) return TotalDamage = {};
    int ofType = 0;  // the last type that has one
    for (int type : weapon->DamageType) {
        auto value = addDamageByDamageTypeDic.find(type);
        if (value != addDamageByDamageTypeDic.end()) ofType = value->second;
    }
    const int bonus = ofType + attack + addDamage;
    return {weapon->Damage.at(1) + bonus, weapon->Damage.at(2) + bonus};
}

// Changes that other code is told about.

void PropertyHolder::ChangeAddSpeed(FP change) {
    addSpeed += change;
    if (change == 0) return;
    Raise(Text("{0}{1}", EventName::GameEvent::OnSpeedChange, index));
    RefreshSatisfied(CheckType::MoveSpeed);
}

void PropertyHolder::ChangeAddDodgeProbaility(int change) {
    addDodgeProbaility += change;
    if (change != 0) RefreshSatisfied(CheckType::DodgeProbability);
}

void PropertyHolder::ChangeAddCriticalChange(int change) {
    addCriticalChange += change;
    if (change != 0) RefreshSatisfied(CheckType::WeaponCriticalChance);
}

void PropertyHolder::ChangeAddCriticalDamgeMul(int change) {
    addCriticalDamageMul += change;
    if (change != 0) RefreshSatisfied(CheckType::WeaponCriticalDamgeMul);
}

void PropertyHolder::ChangeAddReduceDamagePercent(int change) {
    addReduceDamagePercent += Utils::ToMilliFP(change);
}
void PropertyHolder::ChangeAddReduceHealingPercent(int change) {
    addReduceHealingPercent += Utils::ToMilliFP(change);
}
void PropertyHolder::ChangeAddBulletSpeed(int change) { addBulletSpeed += Utils::ToMilliFP(change); }

void PropertyHolder::ChangeAddShieldRecoverTime(FP change) {
    addShieldRecoverTime += change;
    if (health) health->recoverOneShieldTime += change;
}

void PropertyHolder::ChangeAddPickUpCardMaxNum(int change) {
    addPickUpCardMaxNum += change;
    if (change < 0 && equipmentManager) {
        Later(0, [this] { equipmentManager->PickUpCardMaxNumChange(); });
    } else {
        Raise(EventName::GameEvent::OnPlayerStateChange, this);
    }
}

// Buffs.

void PropertyHolder::RefreshSatisfied(CheckType checkType) {
    // These may add and end buffs, which changes the list.
    const size_t count = satisfiedList.size();
    for (size_t i = 0; i < count && i < satisfiedList.size(); i++)
        satisfiedList[i]->RefreshSatisfied(checkType);
}

int PropertyHolder::GetBuffSkillTypeNum(int buffType) const {
    if (!skillController || !skillController->buffSkillContainer) return 0;
    return skillController->buffSkillContainer->GetBuffSkillTypeNum(buffType);
}

int PropertyHolder::GetBuffSkillNum(const std::string& buffSkillId) const {
    if (!skillController || !skillController->buffSkillContainer) return 0;
    return skillController->buffSkillContainer->GetBuffSkillNum(buffSkillId);
}

int PropertyHolder::GetBuffSkillNumLimit(const std::string& buffSkillId) const {
    // The list begins with the usual limit. Then come pairs: another limit, and the buff that it needs. The
    // last one that applies counts.
    const auto& limits = BuffSkillConfig::Instance->Get(buffSkillId)->BuffCanAddTotalNum;
    if (limits.empty()) return -1;
    for (size_t i = (limits.size() - 1) / 2 * 2; i > 0; i -= 2) {
        if (ContainsBuffSkill(limits[i])) return BaseTypeTranslate::ToInt(limits[i - 1]);
    }
    return BaseTypeTranslate::ToInt(limits[0]);
}

int PropertyHolder::GetFallDirectlyAddProbability(const PropertyHolder* holder, int itemType,
                                                  const std::string& config) {
    return holder ? FindOr0(holder->addProbabilityForFallDirectlyDic, itemType, config) : 0;
}
int PropertyHolder::GetFallDirectlyAddNum(const PropertyHolder* holder, int itemType,
                                          const std::string& config) {
    return holder ? FindOr0(holder->addNumForFallDirectlyDic, itemType, config) : 0;
}

// Pets.

void PropertyHolder::GetPetAddStats() {
    PropertyHolder* master = targetHolder.Get();
    auto* scene = CustomLockvaneManager::instance();
    if (!isPet || !master || !master->equipmentManager || !scene) return;
    const auto& known = master->equipmentManager->talentCardList;
    auto pickUpNew = [&known](PropertyHolder& holder) {
        for (const std::string& id : holder.propertyConfigRow->TalentCard) {
            const bool isKnown =
                std::any_of(known.begin(), known.end(), [&](auto& card) { return card->row->ID == id; });
            if (!isKnown) holder.equipmentManager->PickUpPetdCard(CardConfig::Instance->Get(id));
        }
    };
    const int owner = master->owner->id;
    master->propertyConfigRow =
        scene->GetPet(master->propertyConfigRow, false, owner, master->additionRowList);
    pickUpNew(*master);
    propertyConfigRow = scene->GetPet(propertyConfigRow, true, owner, additionRowList);
    pickUpNew(*this);
}

void PropertyHolder::GetPetSigiAddStats(const std::vector<int>& GemArray) {
    PropertyHolder* master = targetHolder.Get();
    if (!isPet || !master || !master->equipmentManager) return;
    for (int gem : GemArray) {
        if (gem <= 0) continue;
        const PetSigilConfigRow& sigil = *PetSigilConfig::Instance->Get(gem);
        for (const std::string& id : sigil.PlayerCard) {
            master->equipmentManager->PickUpPetdCard(CardConfig::Instance->Get(id));
        }
        for (const std::string& id : sigil.PetCard) {
            equipmentManager->PickUpPetdCard(CardConfig::Instance->Get(id));
        }
    }
}

}  // namespace vobrk
