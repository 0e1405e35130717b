#include "game/abilities/skills/SelfMovingSkill.h"

#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

void SelfMovingSkill::Init() {
    baseDamage = castDamage = std::make_shared<RectCenterDamage>();
    castDamage->InitConfig(*skillRow);
    castDamage->damageParam.operationState = OperationMoveState::SuperArmor;
    BaseSkill::Init();
    cloneData.skill = this;
}

void SelfMovingSkill::CreateOwnSkills(const std::vector<std::string>& skills) {
    for (const std::string& skill : skills) ownSkills.push_back(CreateSkill(skill, skillContainer));
}

void SelfMovingSkill::InitUserSkillObj(Component* user, std::shared_ptr<const SkillPosRotHookData> hookData) {
    BaseSkill::InitUserSkillObj(user, hookData);
    for (auto& skill : ownSkills) skill->InitUserSkillObj(user, hookData);
}

void SelfMovingSkill::Stop(int holderIndex) {
    BaseSkill::Stop(holderIndex);
    for (auto& skill : ownSkills) skill->Stop(holderIndex);
}

void SelfMovingSkill::TakeOver(PropertyHolder& holder) {
    if (BaseSkill* last = holder.movingSkill.Get()) last->Stop(holder.index);
    holder.movingSkill = this;
}

void SelfMovingSkill::Hold(PropertyHolder& holder, FP time) {
    DamageParam& param = castDamage->damageParam;
    param.attackerCannotUseTime = param.attackerCannotRotateTime = param.operationTime = time + FP::EN1;
    castDamage->HandleStateAndMoveSpeed(&holder);
}

void SelfMovingSkill::Release(PropertyHolder& holder) {
    if (BaseStateManager* states = holder.stateManager) {
        states->ResetOpeationState();
        states->ResetRotateState();
        states->ResetDamageState();
        states->ResetCannotUseState();
    }
    if (holder.renderController) holder.renderController->Unfrozen();
}

LvVector2 SelfMovingSkill::PlaceOf(const PropertyHolder& holder) {
    return holder.lvTransform2D()->position();
}

void SelfMovingSkill::JumpTo(PropertyHolder& holder, const LvVector2& pos) {
    BasePhysicsController::PutAt(holder, pos);
    holder.lvTransform2D()->ForceSetPosition();
}

SkillCloneData& SelfMovingSkill::EffectData(PropertyHolder& holder) {
    cloneData.holder = &holder;
    cloneData.skinRow = skinRow;
    cloneData.scale = GetScale(&holder);
    return cloneData;
}

}  // namespace vobrk
