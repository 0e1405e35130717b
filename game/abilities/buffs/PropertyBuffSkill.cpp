#include "game/abilities/buffs/Pairs.h"
#include "game/abilities/skills/SkillBuffs.h"
#include "game/battle/buffs/BaseBuffSkill.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/BaseStateManager.h"
#include "game/battle/entity/BuffEffects.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/BuffSkills.h"
#include "game/core/Conversions.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"

namespace vobrk {

namespace {

// Changes numbers, weapons and states of its bearer.
class PropertyBuffSkill : public BaseBuffSkill {
    using UseState = OperationUseEquipmentAndSkillState;

    void ChangeProperty() override {
        const bool isFirst = skillBuffList.empty();
        if (isFirst) MakeSkillBuffs();
        ChangeNumbers(1);
        if (holder->equipmentManager) {
            for (auto& buff : skillBuffList) holder->equipmentManager->AddSkillBuff(buff);
        }
        if (isFirst && row->AddBulletNum != 0) holder->RefreshSatisfied(CheckType::WeaponBulletNum);

        BaseStateManager* states = holder->stateManager;
        if (!states) return;
        if (row->EnterOperationState != 0) {
            auto state = static_cast<OperationMoveState>(row->EnterOperationState);
            holder->buffSkillAddMoveState[this] = state;
            states->SetBuffSkillOperationState(state);
        }
        if (row->EnterCannotUseWeaponState != 0) {
            auto state = static_cast<UseState>(row->EnterCannotUseWeaponState);
            holder->buffSkillUseState[this] = state;
            states->SetBuffSkillUseEquipmentState(state);
        }
        if (row->EnterDamageState != 0) {
            auto state = static_cast<DamageState>(row->EnterDamageState);
            holder->buffSkillDamageState[this] = state;
            states->SetBuffSkillDamageState(state);
        }
    }

    void DeleteProperty() override {
        ChangeNumbers(-1);
        if (holder->equipmentManager) {
            for (auto& buff : skillBuffList) holder->equipmentManager->RemoveSkillBuff(buff);
        }

        // The states that other buffs impose take effect again.
        BaseStateManager* states = holder->stateManager;
        if (!states) return;
        if (holder->buffSkillAddMoveState.erase(this)) {
            states->ResetBuffSkillOperationState();
            for (auto& [buff, state] : holder->buffSkillAddMoveState)
                states->SetBuffSkillOperationState(state);
        }
        if (holder->buffSkillUseState.erase(this)) {
            states->ResetBuffSkillUseEquipmentState();
            auto ended = static_cast<UseState>(row->EnterCannotUseWeaponState);
            if (ended >= UseState::CannotUseTalentSkill && holder->isLocalPlayer()) {
                Raise(EventName::GameEvent::OnCannotUseSkillOrWeaponSkill, static_cast<int>(ended), false);
            }
            for (auto& [buff, state] : holder->buffSkillUseState)
                states->SetBuffSkillUseEquipmentState(state);
        }
        if (holder->buffSkillDamageState.erase(this)) {
            states->ResetBuffSkillDamageState();
            for (auto& [buff, state] : holder->buffSkillDamageState) states->SetBuffSkillDamageState(state);
        }
    }

    // Buffs for the weapon in hand. They stay the same while this buff lasts.
    void MakeSkillBuffs() {
        auto add = [&](auto buff) { skillBuffList.push_back(std::make_shared<decltype(buff)>(buff)); };
        if (row->AddAttackSpped != 0) add(AttackIntervalSkillBuff(Utils::ToMilliFP(row->AddAttackSpped)));
        if (row->LimitAttackSpeed > 0)
            add(AttackIntervalSkillBuff(0, Utils::ToMilliFP(row->LimitAttackSpeed)));
        if (row->ReduceReloadTimePercent != 0) add(ReloadSkillBuff(row->ReduceReloadTimePercent));
        if (row->AddBulletNum != 0) add(AddBulletNumSkillBuff(row->AddBulletNum));
        if (!row->AddWeaponSpeedTick.empty()) {
            skillBuffList.push_back(std::make_shared<AddWeaponSpeedAtTickSkillBuff>(
                row->AddWeaponSpeedTick, row->AddWeaponSpeedWhenAtTick));
        }
    }

    void ChangeNumbers(int sign) {
        holder->ChangeAddDamage(sign * row->AddDamage);
        holder->ChangeAddSpeed(sign * Utils::ToMilliFP(row->AddSpeed));
        holder->ChangeAddDodgeProbaility(sign * row->AddDodgeProbability);
        if (holder->health && row->AddHpMax != 0) holder->health->ChangeHPMax(sign * row->AddHpMax);
        if (holder->health && row->AddShieldMax != 0)
            holder->health->ChangeShieldMax(sign * row->AddShieldMax);
        holder->ChangeAddAttackSpeed(sign * Utils::ToMilliFP(row->AddAttackSpped));
        holder->ChangeAddGoldFallProbability(sign * row->AddGoldFallProbability);
        holder->ChangeAddTreasureFallProbability(sign * row->AddTreasureFallProbability);
        holder->ChangeAddCriticalChange(sign * row->AddCriticalChance);
        if (holder->equipmentManager)
            holder->equipmentManager->ChangeExtraWeaponMaxNum(sign * row->AddExtraWeapon);
        CountTypes(row->AvoidDamageType, holder->avoidDamageDic, sign);
        holder->ChangeAddReduceDamagePercent(sign * row->AddReduceDamagePercent);
        holder->ChangeAddReduceHealingPercent(sign * row->AddReduceHealingPercent);
    }

    TrackableList<std::shared_ptr<BaseSkillBuff>> skillBuffList;
};
const Kinds<BaseBuffSkill>::Of<PropertyBuffSkill> registered;

}  // namespace

}  // namespace vobrk
