#include "game/abilities/skills/SelfMovingSkill.h"

#include "game/battle/control/LocalPredictionComponent.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/objects/LegalPosition.h"
#include "game/config/tables/Skills.h"
#include "game/lockstep/LvPhysics2D.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

namespace {

std::vector<AABB> WallsAt(const LvVector2& place, FP radius) {
    std::vector<AABB> walls;
    if (radius <= 0) return walls;
    for (LvCollider2D* collider :
         LvPhysics2D::OverlapGeneric(Shape::Circle(radius), place, 0, CampManager::ObstacleMask)) {
        if (!collider->isTrigger()) walls.push_back(Utils::GetLvCollider2DAABB(*collider));
    }
    return walls;
}

// 0: walls don't hold it.
FP RadiusOf(const PropertyHolder& holder) {
    const auto* circle = dynamic_cast<const LvCircleCollider2D*>(holder.lvCollider2D());
    return circle && !circle->isTrigger() ? circle->radius() : FP();
}

}  // namespace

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

LvVector2 SelfMovingSkill::WithRoomFor(const PropertyHolder& holder, LvVector2 place) {
    const FP radius = RadiusOf(holder);
    for (const AABB& wall : WallsAt(place, radius)) {
        const LvVector2 nearest = LvVector2::Max(wall.LowerBound, LvVector2::Min(wall.UpperBound, place));
        const LvVector2 away = place - nearest;
        const FP distance = away.magnitude();
        if (distance > 0 && distance < radius) place = nearest + away * (radius / distance);
    }
    return place;
}

LvVector2 SelfMovingSkill::EndOfWay(const PropertyHolder& holder, const LvVector2& start,
                                    const LvVector2& end) {
    const FP core = RadiusOf(holder) * FP(7) * FP::EN1;  // it may brush along a wall
    const int steps = FP::Ceiling(LvVector2::Distance(start, end) * 4).AsInt();
    LvVector2 last = start;
    for (int i = 1; i <= steps; i++) {
        const LvVector2 next = LvVector2::Lerp(start, end, FP(i) / steps);
        if (!WallsAt(next, core).empty()) return last;
        last = next;
    }
    return end;
}

void SelfMovingSkill::MoveTo(PropertyHolder& holder, const LvVector2& pos) {
    holder.lvTransform2D()->SetPosition(pos);
    if (holder.predictionComponent) holder.predictionComponent->SetPosition(pos);
}

void SelfMovingSkill::JumpTo(PropertyHolder& holder, const LvVector2& pos) {
    MoveTo(holder, pos);
    holder.lvTransform2D()->ForceSetPosition();
}

SkillCloneData& SelfMovingSkill::EffectData(PropertyHolder& holder) {
    cloneData.holder = &holder;
    cloneData.skinRow = skinRow;
    cloneData.scale = GetScale(&holder);
    return cloneData;
}

}  // namespace vobrk
