#include "game/config/PropertyAdditionUtil.h"

#include <algorithm>

namespace vobrk {

namespace {

using Names = std::vector<std::string>;

void OperationConfig(Names& names, const std::vector<int>& operations, const Names& values) {
    enum { Add = 0, Remove = 1 };
    for (size_t i = 0; i < operations.size(); i++) {
        if (operations[i] == Add) names.push_back(values.at(i));
        if (operations[i] != Remove) continue;
        auto first = std::ranges::find(names, values.at(i));
        if (first != names.end()) names.erase(first);
    }
}

// For each container the operation list says how many of the values replace its own. 0 changes nothing.
void OperationSkillContainerConfig(std::vector<SkillContainerConfig::Row>& rows,
                                   Names SkillContainerConfigRow::*column, const std::vector<int>& operations,
                                   const Names& values) {
    auto next = values.begin();
    for (size_t i = 0; i < operations.size(); i++) {
        if (operations[i] == 0) continue;
        if (operations[i] < 0 || operations[i] > values.end() - next) {
            throw std::out_of_range("skills to replace are missing");
        }
        (rows.at(i).*column).assign(next, next + operations[i]);
        next += operations[i];
    }
}

}  // namespace

PropertyConfig::Row PropertyAdditionUtil::CreateNewRow(const PropertyConfig::Row& row,
                                                       const Additions& additions) {
    PropertyConfig::Row changed = row;
    for (const PropertyAdditionConfig::Row* addition : additions) {
        changed.Attack += addition->AttackAdd;
        changed.Strength += addition->StrengthAdd;
        changed.DodgeProbability += addition->DodgeProbabilityAdd;
        changed.Shield += addition->ShieldAdd;
        changed.BaseMoveSpeed += addition->BaseMoveSpeedAdd;
        OperationConfig(changed.TalentCard, addition->TalentCardOperation, addition->TalentCard);
        OperationConfig(changed.BaseCard, addition->BaseCardOperation, addition->BaseCard);
        if (addition->IsSkillHolderOverride) changed.BaseSkillHolder = addition->SkillHolderOverride;
        if (addition->IsBaseWeaponOverride) changed.BaseWeapon = addition->BaseWeaponOverride;
        if (addition->IsOverrideAutoUseSkillOnBorn) {
            changed.AutoUseSkillOnBorn = addition->AutoUseSkillOnBornOverride;
        }
    }
    return changed;
}

void PropertyAdditionUtil::SetSkillContainerConfigList(std::vector<SkillContainerConfig::Row>& rows,
                                                       const Additions& additions) {
    for (const PropertyAdditionConfig::Row* addition : additions) {
        OperationSkillContainerConfig(rows, &SkillContainerConfigRow::Skill,
                                      addition->SkillHolderSkillHookOperation,
                                      addition->SkillHolderSkillHook);
        OperationSkillContainerConfig(rows, &SkillContainerConfigRow::SkillConditionName,
                                      addition->SkillHolderSkillConditionalHookOperation,
                                      addition->SkillHolderSkillConditionalHook);
        OperationSkillContainerConfig(rows, &SkillContainerConfigRow::AccumlateSkill,
                                      addition->SkillHolderAccumlateSkillHookOperation,
                                      addition->SkillHolderAccumlateSkillHook);
    }
}

}  // namespace vobrk
