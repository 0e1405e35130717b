#include "game/battle/entity/BaseStateManager.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/config/tables/Properties.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

static const Kinds<Component>::Of<BaseStateManager> registered;

int MultiStateController::curState() const {
    int state = 0;
    for (const StateData& data : stateDataList) state = std::max(state, data.state);
    return state;
}

int MultiStateController::AddState(int state, FP lastTime) {
    stateDataList.push_back({index, state, LockvaneManager::Time() + lastTime});
    return index++;
}

void MultiStateController::RemoveStateIndex(int index) {
    std::erase_if(stateDataList, [index](const StateData& data) { return data.index == index; });
}

void MultiStateController::Update() {
    std::erase_if(stateDataList,
                  [](const StateData& data) { return LockvaneManager::Time() >= data.timeToNormal; });
}

OperationMoveState BaseStateManager::curOperationState() const {
    return std::max(_curOperationState, curBuffSkillOperationState);
}
OperationUseEquipmentAndSkillState BaseStateManager::curUseEquipmentState() const {
    return std::max(_curUseEquipmentState, curBuffSkillUseEquipmentState);
}
DamageState BaseStateManager::curDamageState() const {
    return std::max(_curDamageState, curBuffSkillDamageState);
}

bool BaseStateManager::CanBeCollideByBullet() const {
    return curDamageState() != DamageState::DontHurtAndNotCollideBullet;
}

bool BaseStateManager::CanBeHurt() const { return curDamageState() <= DamageState::OnlyOneBloodLeft; }

bool BaseStateManager::CanUse() const {
    return CanUseSkill() && curUseEquipmentState() != OperationUseEquipmentAndSkillState::CannotUse;
}

bool BaseStateManager::CanUseSkill() const {
    return !isAccumlate && !IsDead() && !isFlyY && warningState.curState() == 0;
}

bool BaseStateManager::CanUseSkillMonster() const {
    return curUseEquipmentState() != OperationUseEquipmentAndSkillState::CannotUse;
}

bool BaseStateManager::CanRotate() const {
    const auto warning = static_cast<WarningState>(warningState.curState());
    return curOperationState() != OperationMoveState::HardStraight && !IsDead() &&
           curRotateState() != OperationRotateState::CannotRotate && !isFlyY &&
           (warning == WarningState::Normal || warning == WarningState::CannotMove);
}

bool BaseStateManager::CanMove() const {
    const auto warning = static_cast<WarningState>(warningState.curState());
    return CanRunAITree() && (warning == WarningState::Normal || warning == WarningState::CannotRotate);
}

bool BaseStateManager::CanRunAITree() const {
    const OperationMoveState state = curOperationState();
    return !isFlyY && (state == OperationMoveState::Normal || state == OperationMoveState::SuperArmorCanMove);
}

bool BaseStateManager::CanAddOtherSpeed() const {
    return !isFlyY && curOperationState() <= OperationMoveState::HardStraight;
}

bool BaseStateManager::CanAddSpecialSpeed(OperationMoveState state) const {
    return !isFlyY && curOperationState() == state;
}

void BaseStateManager::SetOpeationState(OperationMoveState state, FP lastTime, bool isBehurt) {
    if (state < curOperationState()) return;
    _curOperationState = state;
    timeToNormalState = LockvaneManager::Time() + lastTime;
    WakeHooks();
    if (BasePhysicsController* physics = propertyHolder->physicsController) {
        // 0 is the speed of walking, the others are those of the states.
        for (int index = static_cast<int>(state) - 1; index >= 0; index--) physics->RemoveSpeed(index);
        if (state == OperationMoveState::SuperArmorCanMove || state == OperationMoveState::SuperArmor) {
            physics->RemoveOtherSpeed();
        }
    }
    if (onSetOperationState) onSetOperationState(state, lastTime, isBehurt);
}

void BaseStateManager::ShortenStates(FP lastTime) {
    const FP end = LockvaneManager::Time() + lastTime;
    for (FP* stateEnd : {&timeToNormalState, &timeToCanUseEquipmentState, &timeToCanRotateState}) {
        *stateEnd = FP::Min(*stateEnd, end);
    }
}

void BaseStateManager::SetRotateState(FP lastTime) {
    if (lastTime > 0) {
        if (_curRotateState == OperationRotateState::ForceCanRotate) return;
        _curRotateState = OperationRotateState::CannotRotate;
    } else if (lastTime < 0) {
        _curRotateState = OperationRotateState::ForceCanRotate;
    } else {
        return;
    }
    timeToCanRotateState = LockvaneManager::Time() + FP::Abs(lastTime);
    WakeHooks();
}

void BaseStateManager::SetCannotUseState(FP lastTime) {
    if (lastTime == 0) return;
    const bool isForbidden = lastTime > 0;
    if (isForbidden && curUseEquipmentState() == OperationUseEquipmentAndSkillState::ForceCanUse) return;
    _curUseEquipmentState = isForbidden ? OperationUseEquipmentAndSkillState::CannotUse
                                        : OperationUseEquipmentAndSkillState::ForceCanUse;
    timeToCanUseEquipmentState = LockvaneManager::Time() + FP::Abs(lastTime);
    WakeHooks();
    if (isForbidden) StopAllAccumlate();
}

void BaseStateManager::StopAllAccumlate() {
    if (propertyHolder->equipmentManager) propertyHolder->equipmentManager->StopAllWeaponAccumlate();
    if (auto* skills = propertyHolder->skillController; skills && skills->skillHolder) {
        skills->skillHolder->StopAllSkillContainer(propertyHolder->index);
    }
}

void BaseStateManager::SetDamageState(DamageState damageState, FP lastTime) {
    if (damageState < _curDamageState) return;
    _curDamageState = damageState;
    timeToNormalDamageState = LockvaneManager::Time() + lastTime;
    WakeHooks();
}

bool BaseStateManager::SetFlyY(FP lastTime) {
    if (propertyHolder->propertyConfigRow->HolderType == 1 || !CanAddOtherSpeed()) return false;
    flyYEndTime = LockvaneManager::Time() + lastTime;
    isFlyY = true;
    WakeHooks();
    return true;
}

int BaseStateManager::SetWarningState(WarningState state, FP lastTime) {
    WakeHooks();
    return warningState.AddState(static_cast<int>(state), lastTime);
}

void BaseStateManager::ResetOpeationState() {
    if (!IsDead()) _curOperationState = baseOperationState;
}

void BaseStateManager::SetBuffSkillOperationState(OperationMoveState state) {
    curBuffSkillOperationState = std::max(curBuffSkillOperationState, state);
}

void BaseStateManager::SetBuffSkillUseEquipmentState(OperationUseEquipmentAndSkillState state) {
    curBuffSkillUseEquipmentState = std::max(curBuffSkillUseEquipmentState, state);
    if (!propertyHolder->isLocalPlayer()) return;
    using enum OperationUseEquipmentAndSkillState;
    for (auto forbidden : {CannotUseTalentSkill, CannotUseWeaponSkill, CannotUseSkill}) {
        const auto& imposed = propertyHolder->buffSkillUseState;
        if (std::any_of(imposed.begin(), imposed.end(), [&](auto& one) { return one.second == forbidden; })) {
            Raise(EventName::GameEvent::OnCannotUseSkillOrWeaponSkill, static_cast<int>(forbidden), true);
        }
    }
}

void BaseStateManager::SetBuffSkillDamageState(DamageState state) {
    curBuffSkillDamageState = std::max(curBuffSkillDamageState, state);
}

void BaseStateManager::OnSyncedLateUpdate() {
    const FP now = LockvaneManager::Time();
    if (now >= timeToNormalState) ResetOpeationState();
    if (now >= timeToCanUseEquipmentState) ResetCannotUseState();
    if (now >= timeToNormalDamageState) ResetDamageState();
    if (now >= timeToCanRotateState) ResetRotateState();
    warningState.Update();
    if (now >= flyYEndTime) isFlyY = false;
    const FP last = FP::Max(FP::Max(timeToNormalState, timeToCanUseEquipmentState),
                            FP::Max(timeToNormalDamageState, timeToCanRotateState));
    if (now >= last && !isFlyY && warningState.curState() == 0) RestHook();
}

void BaseStateManager::InitAfterPropertyHolderStart() {
    const PropertyConfigRow& row = *propertyHolder->propertyConfigRow;
    baseOperationState = static_cast<OperationMoveState>(row.BaseOperationState);
    baseUseEquipmentState = static_cast<OperationUseEquipmentAndSkillState>(row.BaseUseEquipmentState);
    _curDamageState = DamageState::Normal;
    WakeHooks();
}

void BaseStateManager::OnCharacterDead() { SetOpeationState(OperationMoveState::Dead, 0, false); }
void BaseStateManager::OnCharacterReborn() { _curOperationState = baseOperationState; }

void BaseStateManager::ResetObj() {
    _curOperationState = curBuffSkillOperationState = {};
    _curUseEquipmentState = curBuffSkillUseEquipmentState = {};
    _curDamageState = curBuffSkillDamageState = {};
    _curRotateState = {};
    timeToNormalState = timeToCanUseEquipmentState = timeToNormalDamageState = timeToCanRotateState = 0;
    warningState.ResetObj();
    onSetOperationState = nullptr;
    isAccumlate = isFlyY = false;
}

}  // namespace vobrk
