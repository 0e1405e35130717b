#pragma once
#include "game/ai/HolderTask.h"
#include "game/battle/pack/EquipmentManager.h"

namespace vobrk {

// For tasks that depend on whether somebody is holding the button of a weapon skill. That is the entity
// itself or its player.
class AttackingJudge {
public:
    void ReadFields(FieldReader& reader) {
        reader.Read("AttackingJudgeTarget", target);
        reader.Read("judgeSkillIndex", judgeSkillIndex);
    }
    void OnAwake(PropertyHolder* self) {
        if (target == AttackingJudgeTarget::SelfHolder) holder = self;
        if (target == AttackingJudgeTarget::HolderBelongTo) {
            holder = PropertyManager::Instance()->GetHolder(self->belongPlayerHolderIndex);
        }
    }
    bool CanPress() const { return holder && holder->equipmentManager; }
    bool IsPressing() const {
        return CanPress() && holder->equipmentManager->IsPressingSkill(judgeSkillIndex);
    }

private:
    enum class AttackingJudgeTarget { SelfHolder, HolderBelongTo } target{};
    int judgeSkillIndex = 0;
    Ref<PropertyHolder> holder;
};

}  // namespace vobrk
