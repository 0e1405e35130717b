#include "game/battle/damage/Damage.h"

#include <algorithm>

#include "engine/base/LvRandom.h"
#include "game/battle/Looks.h"
#include "game/battle/Notices.h"
#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/BaseStateManager.h"
#include "game/battle/entity/BuffEffects.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/tables/BuffSkills.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Skills.h"
#include "game/core/AudioClipManager.h"
#include "game/core/Conversions.h"
#include "game/lockstep/DebugRecordUtils.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/lockstep/SyncTimer.h"

namespace vobrk {

namespace {

using Utils::ToMilliFP;

// Reads a state and its time. An empty list means the first state, for no time.
template <class State>
void ReadState(const std::vector<int>& values, State& state, FP& time) {
    state = values.empty() ? State() : static_cast<State>(values[0]);
    time = values.empty() ? FP() : ToMilliFP(values.at(1));
}

// A list may be missing, but it must not be too short.
const std::vector<int>& Whole(const std::vector<int>& list, size_t size, std::string_view column) {
    if (!list.empty() && list.size() < size) {
        throw std::runtime_error(Text("{0} has {1} numbers, not {2}", column, list.size(), size));
    }
    return list;
}

// Finds wrong names now, and not at the first hit.
void CheckBuffs(const std::vector<std::string>& buffs) {
    for (const std::string& buff : buffs) {
        if (BuffSkillConfig::Instance) BuffSkillConfig::Instance->Get(buff);
    }
}

std::string SoundAt(const std::vector<std::string>& sounds, size_t index, const std::string& otherwise) {
    return index < sounds.size() && !sounds[index].empty() ? sounds[index] : otherwise;
}

AddBloodParam ReadAddBlood(const auto& row) {
    AddBloodParam param;
    param.addBloodTarget = row.AddBloodTarget;
    param.addBlood = Whole(row.AddBlood, 2, "AddBlood");
    param.addBloodBeatBackSpeed = ToMilliFP(row.AddBloodBeatBackSpeed);
    param.addBloodBeHitCannotUseTime = ToMilliFP(row.AddBloodBeHitCannotUseTime);
    CheckBuffs(row.AddBloodAddBuffSkillToHit);
    param.addBloodAddBuffSkillToHitProbability =
        Whole(row.AddBloodAddBuffSkillToHitProbability, row.AddBloodAddBuffSkillToHit.size(),
              "AddBloodAddBuffSkillToHitProbability");
    param.addBloodAddBuffSkillToHit = row.AddBloodAddBuffSkillToHit;
    param.effect = row.AddBloodEffect;
    ReadState(row.AddBloodBeHitSpecialTime, param.addBloodOperationState, param.addBloodOperationStateTime);
    return param;
}

// What the rows of skills and of buffs have in common.
void ReadRow(BaseDamage& damage, const auto& row) {
    DamageParam& param = damage.damageParam;
    param.rowId = row.Id;
    param.target = row.Target;
    param.damageType = row.DamageType;
    param.criticalChance = row.CriticalChance;
    param.criticalDamageMul = row.CriticalDamageMul;

    ReadState(row.SpecialTime, param.operationState, param.operationTime);
    ReadState(row.DamageStateChangeTime, param.damageState, param.damageStateTime);
    param.attackerCannotUseTime = ToMilliFP(row.HitCannotUseTime);
    param.attackerCannotRotateTime = ToMilliFP(row.HitCannotRotateTime);
    param.attackerMoveType = row.MoveParamType;
    Whole(row.MoveParam, 4, "MoveParam");
    param.attackerMoveDelayTime = row.MoveParam.empty() ? FP() : ToMilliFP(row.MoveParam[0]);
    damage.attackMoveOffset = row.MoveParam.empty()
                                  ? LvVector2()
                                  : LvVector2(ToMilliFP(row.MoveParam.at(1)), ToMilliFP(row.MoveParam.at(2)));
    damage.ChangeAttackMoveTime(row.MoveParam.empty() ? FP() : ToMilliFP(row.MoveParam.at(3)));

    ReadState(row.BeHitSpecialTime, param.beHurtOperationState, param.beHurtOpeationTime);
    damage.beatBackSpeed = ToMilliFP(row.BeatBackSpeed);
    param.killBeatBackSpeed = ToMilliFP(row.KillBeatBackSpeed);
    param.beHurtCannotUseTime = ToMilliFP(row.BeHitCannotUseTime);
    param.beHurtAddBuffSkill = row.AddBuffSkillToHit;
    CheckBuffs(row.AddBuffSkillToHit);
    param.beHurtAddBuffSkillProbability =
        Whole(row.AddBuffSkillToHitProbability, row.AddBuffSkillToHit.size(), "AddBuffSkillToHitProbability");

    param.emptyHitSound = SoundAt(row.HitSounds, 0, {});
    param.personHitSound = SoundAt(row.HitSounds, 1, param.emptyHitSound);
    param.wallHitSound = SoundAt(row.HitSounds, 2, param.emptyHitSound);
    param.spriteShake = row.SpriteShake;
    param.spriteYOffset = Whole(row.SpriteFlyYOffset, 2, "SpriteFlyYOffset");
    param.killSpriteYOffset = row.KillSpriteFlyYOffset;
    param.hitEffect = row.HitEffect;
    param.shakeCamera = row.ShakeCamera;
    damage.addBloodParam.reset();
    if (!row.AddBlood.empty()) damage.addBloodParam = ReadAddBlood(row);
}

// Adds the buffs that are drawn; without probabilities all of them.
void AddBuffSkills(PropertyHolder& holder, const std::vector<std::string>& buffs,
                   const std::vector<int>& probabilities, int adder) {
    BaseSkillController* controller = holder.skillController;
    if (!controller || !controller->isHaveBuffSkill) return;
    for (size_t i = 0; i < buffs.size(); i++) {
        const bool isDrawn =
            probabilities.empty() || LvRandom::Range(0, 1000, RandomSeedType::Normal) < probabilities.at(i);
        if (isDrawn) controller->AddBuffSkill(buffs[i], adder, 0);
    }
}

void CheckBuffTypes(int attackerIndex, PropertyHolder& target) {
    PropertyHolder* attacker = PropertyManager::Instance()->GetHolder(attackerIndex);
    if (!attacker) return;
    for (size_t i = 0; i < attacker->checkTargetBuffTypeNumList.size(); i++) {
        attacker->checkTargetBuffTypeNumList[i]->Check(target, target.index);
    }
}

void HandleVictim(DamageParam& param, PropertyHolder& holder) {
    if (holder.physicsController) holder.physicsController->AddOtherSpeed(param.beatBackSpeed, false);
    if (BaseStateManager* states = holder.stateManager) {
        if (param.beHurtOpeationTime != 0) {
            states->SetOpeationState(param.beHurtOperationState, param.beHurtOpeationTime, true);
        }
        if (param.beHurtCannotUseTime != 0) states->SetCannotUseState(param.beHurtCannotUseTime);
        const bool flies =
            !param.spriteYOffset.empty() && states->SetFlyY(ToMilliFP(param.spriteYOffset.at(1)));
        if (flies && holder.renderController) holder.renderController->SetFlyYOffset(param);
    }
    AddBuffSkills(holder, param.beHurtAddBuffSkill, param.beHurtAddBuffSkillProbability, param.holderIndex);
    CheckBuffTypes(param.holderIndex, holder);
}

void HandleCorpse(DamageParam& param, PropertyHolder& holder) {
    if (holder.physicsController) {
        if (param.killBeatBackSpeed != 0) {
            param.beatBackSpeed = param.beatBackSpeed.normalized() * param.killBeatBackSpeed;
        }
        holder.physicsController->AddOtherSpeed(param.beatBackSpeed, true);
    }
    if (holder.renderController) holder.renderController->SetFlyYOffset(param);
}

}  // namespace

// --- The record

void BaseDamage::InitConfig(const SkillConfigRow& row) {
    SetDamage(row.Damage);
    ReadRow(*this, row);
    damageParam.causeDamageType = CauseDamageType::Skill;
}

void BaseDamage::InitConfig(const BuffSkillConfigRow& row) {
    SetDamage(row.Damage);
    ReadRow(*this, row);
    damageParam.causeDamageType = CauseDamageType::HitBuffSkill;
    if (row.HitSameHolderDeltaTime != 0) {
        hitHolderDeltaTimeDic = std::make_shared<TrackableDictionary<int, FP>>();
        hitDeltaTime = ToMilliFP(row.HitSameHolderDeltaTime);
    }
}

void BaseDamage::InitConfigByHitSelfBuffSkill(const BuffSkillConfigRow& row, int addHolderIndex) {
    SetDamage(row.Damage);
    damageParam.rowId = row.Id;
    damageParam.target = row.Target;
    damageParam.criticalChance = row.CriticalChance;
    damageParam.criticalDamageMul = row.CriticalDamageMul;
    damageParam.damageType = row.DamageType;
    damageParam.spriteShake = row.SpriteShake;
    damageParam.spriteYOffset = row.SpriteFlyYOffset;
    damageParam.killSpriteYOffset = row.KillSpriteFlyYOffset;
    damageParam.shakeCamera = row.ShakeCamera;
    damageParam.holderIndex = addHolderIndex;

    // For some types of damage, the hit counts as made by the entity that added the buff.
    damageParam.causeDamageType = CauseDamageType::HitSelfBuffSkill;
    const auto* setting = BaseSettingConfig::Instance->TryGet("HitSelfDamageType");
    if (!setting) return;
    for (int type : row.DamageType) {
        if (std::find(setting->Value3.begin(), setting->Value3.end(), type) == setting->Value3.end())
            continue;
        damageParam.causeDamageType = CauseDamageType::HitBuffSkill;
    }
}

void BaseDamage::SetDamage(const std::vector<int>& damage) {
    auto at = [&](size_t i) { return i < damage.size() ? damage[i] : 0; };
    damageParam.damageDelayTime = ToMilliFP(at(0));
    damageParam.damageMin = at(1);
    damageParam.damageMax = at(2);
    damageParam.damageWeaponMul = at(3);
    damageParam.damageMaxHp = at(4);
}

void BaseDamage::ChangeAttackMoveTime(FP attackMoveTime) {
    damageParam.attackerMoveTime = attackMoveTime;
    if (attackMoveTime == 0) return;  // no lunge
    attackerMoveSpeed = {Utils::CalculateMoveSpeed(attackMoveOffset.x, attackMoveTime),
                         Utils::CalculateMoveSpeed(attackMoveOffset.y, attackMoveTime)};
}

HitKind BaseDamage::KindFor(const FastPhysicsItem& item, const IAttackLayerMask& striker,
                            int holderIndex) const {
    auto isMeant = [&](int target) {
        return striker.IsTarget(target, item.Owner(), PropertyHolder::Of(&item), holderIndex);
    };
    if (isMeant(damageParam.target)) return HitKind::Damage;
    return addBloodParam && isMeant(addBloodParam->addBloodTarget) ? HitKind::Heal : HitKind::None;
}

std::shared_ptr<BaseDamage> BaseDamage::Clone() const {
    auto clone = std::make_shared<BaseDamage>();
    clone->beatBackSpeed = beatBackSpeed;
    clone->attackerMoveSpeed = attackerMoveSpeed;
    clone->attackMoveOffset = attackMoveOffset;
    clone->damageParam = damageParam;
    clone->addBloodParam = addBloodParam;
    clone->hitHolderDeltaTimeDic = hitHolderDeltaTimeDic;
    return clone;
}

// --- A hit

void BaseDamage::DamageImmediatelyWithoutHandleHolder(int holderIndex, const LvVector2& beatBackDirection,
                                                      FastPhysicsItem& beHurtCol) {
    damageParam.holderIndex = holderIndex;
    damageParam.beatBackSpeed = beatBackDirection * beatBackSpeed;
    damageParam.beHurtCol = &beHurtCol;
    DamageManager::Damage(damageParam);
}

void BaseDamage::AddBloodImmediatelyWithoutHandleHolder(int holderIndex, const LvVector2& beatBackDirection,
                                                        FastPhysicsItem& beHurtCol) {
    addBloodParam->addBloodHolderIndex = holderIndex;
    addBloodParam->beatBackSpeed = beatBackDirection * addBloodParam->addBloodBeatBackSpeed;
    addBloodParam->beAddBloodItem = &beHurtCol;
    DamageManager::AddBlood(*addBloodParam);
}

void BaseDamage::HandleStateAndMoveSpeed(PropertyHolder* holder) {
    if (!holder) return;
    damageParam.holderIndex = holder->index;
    FP angle;
    if (const BasePhysicsController* physics = holder->physicsController) {
        angle = damageParam.attackerMoveType != 0 ? physics->moveRotationZ : physics->direction1RotationZ;
    }
    damageParam.attackerMoveSpeed = LvVector2::RotateByOrigin(attackerMoveSpeed, angle);
    const bool wearsArmour = holder->armourData && !holder->isArmourHolder;
    if (wearsArmour && damageParam.operationState == OperationMoveState::SuperArmor) {
        damageParam.operationState = OperationMoveState::SuperArmorCanMove;
    }
    DamageManager::HandleStateAndMoveSpeed(damageParam);
}

void BaseDamage::PlayHitSoundsAndShakeCamera(bool isHitEnemy, int holderIndex) {
    const std::string& missSound =
        damageParam.emptyHitSound.empty() ? damageParam.wallHitSound : damageParam.emptyHitSound;
    const std::string& sound = isHitEnemy ? damageParam.personHitSound : missSound;
    if (!sound.empty()) AudioClipManager::PlayEffectSound(sound);

    const PropertyHolder* player = PropertyManager::LocalPlayer();
    if (!player || player->index != holderIndex || damageParam.shakeCamera.empty()) return;
    const size_t first = isHitEnemy ? 3 : 0;
    if (damageParam.shakeCamera.size() < first + 3) return;
    const int range = damageParam.shakeCamera[first];
    if (range == 0) return;
    Notices::ShakeCamera(ToMilliFP(damageParam.shakeCamera.at(first + 2)), ToMilliFP(range),
                         ToMilliFP(damageParam.shakeCamera.at(first + 1)));
}

void DamageManager::Damage(DamageParam& damageParam) {
    FastPhysicsItem& item = *damageParam.beHurtCol;
    bool isKilled = false;
    if (auto* health = item.customData3.As<BaseHealth>()) {
        const int before = health->curHP();
        health->Damage(damageParam);
        isKilled = before != 0 && health->curHP() == 0;
    }
    auto* holder = item.customData.As<PropertyHolder>();
    if (!holder) return;
    if (!holder->isDead()) {
        HandleVictim(damageParam, *holder);
    } else if (isKilled) {
        HandleCorpse(damageParam, *holder);
    }
}

void DamageManager::AddBlood(AddBloodParam& param) {
    auto* health = param.beAddBloodItem->customData3.As<CharacterHealth>();
    if (!health || health->propertyHolder->isDead()) return;
    PropertyHolder& holder = *health->propertyHolder;
    health->AddHP(param.addBlood.at(0), param.addBlood.at(1));
    if (holder.physicsController) holder.physicsController->AddOtherSpeed(param.beatBackSpeed, false);
    if (BaseStateManager* states = holder.stateManager) {
        if (param.addBloodOperationStateTime != 0) {
            states->SetOpeationState(param.addBloodOperationState, param.addBloodOperationStateTime, false);
        }
        if (param.addBloodBeHitCannotUseTime != 0)
            states->SetCannotUseState(param.addBloodBeHitCannotUseTime);
    }
    AddBuffSkills(holder, param.addBloodAddBuffSkillToHit, param.addBloodAddBuffSkillToHitProbability,
                  param.addBloodHolderIndex);
    CheckBuffTypes(param.addBloodHolderIndex, holder);

    PropertyHolderCloneData data;
    data.holder = &holder;
    for (const std::string& effect : param.effect) Effects::Show(effect, holder.pos(), &data);
}

void DamageManager::HandleStateAndMoveSpeed(DamageParam& param) {
    PropertyHolder* attacker = PropertyManager::Instance()->GetHolder(param.holderIndex);
    if (attacker && attacker->stateManager) {
        BaseStateManager& states = *attacker->stateManager;
        if (states.attacksInOwnState) param.operationState = states.BaseOperationState();
        if (param.operationState != OperationMoveState::Normal && param.operationTime != 0) {
            states.SetOpeationState(param.operationState, param.operationTime, false);
        }
        if (param.attackerCannotUseTime != 0) states.SetCannotUseState(param.attackerCannotUseTime);
        if (param.damageStateTime != 0) states.SetDamageState(param.damageState, param.damageStateTime);
        if (param.attackerCannotRotateTime != 0) states.SetRotateState(param.attackerCannotRotateTime);
    }
    if (param.attackerMoveTime == 0) return;
    auto lunge = [index = param.holderIndex, state = param.operationState, speed = param.attackerMoveSpeed,
                  time = param.attackerMoveTime](int32_t) {
        PropertyHolder* holder = PropertyManager::Instance()->GetHolder(index);
        if (!holder || holder->isDead() || !holder->physicsController) return;
        holder->physicsController->AddSpeedDuringSpecialState(state, speed, time);
    };
    LockvaneManager::Timer().SetTimer(lunge, param.attackerMoveDelayTime);
}

// --- Texts

namespace {

template <class... Values>
std::string JoinValues(const Values&... values) {
    std::string text;
    ((text += (text.empty() ? "" : "_") + DebugRecordUtils::ToString(values)), ...);
    return text;
}

std::string NameOf(const Ref<FastPhysicsItem>& item) { return item ? item->Owner()->name : "null"; }

}  // namespace

std::string DamageParam::ToString() const {
    return JoinValues(target, beatBackSpeed, killBeatBackSpeed, NameOf(beHurtCol), int(beHurtOperationState),
                      beHurtOpeationTime, beHurtCannotUseTime, beHurtAddBuffSkillProbability,
                      beHurtAddBuffSkill, holderIndex, damageMin, damageMax, damageWeaponMul, damageMaxHp,
                      damageDelayTime, int(operationState), operationTime, attackerMoveType,
                      attackerMoveDelayTime, attackerMoveSpeed, attackerMoveTime, criticalChance,
                      criticalDamageMul, attackerCannotUseTime, damageType, int(damageState), damageStateTime,
                      attackerCannotRotateTime, spriteShake, spriteYOffset, killSpriteYOffset, hitEffect,
                      shakeCamera);
}

std::string AddBloodParam::ToString() const {
    return JoinValues(addBloodTarget, addBlood, addBloodBeatBackSpeed, int(addBloodOperationState),
                      addBloodOperationStateTime, addBloodBeHitCannotUseTime,
                      addBloodAddBuffSkillToHitProbability, addBloodAddBuffSkillToHit, beatBackSpeed, effect);
}

}  // namespace vobrk
