#include "game/abilities/skills/DelayedSkill.h"

#include "game/battle/entity/PropertyHolder.h"
#include "game/config/tables/Skills.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

void DelayedSkill::Init() {
    baseDamage = std::make_shared<BaseDamage>();
    baseDamage->InitConfig(*skillRow);
    BaseSkill::Init();
}

FP DelayedSkill::GetLastTime() const {
    return baseDamage->damageParam.damageDelayTime + BaseSkill::GetLastTime();
}

void DelayedSkill::AfterDelay(std::function<void()> action) {
    SyncTimer::Recording recording(LockvaneManager::Timer(), syncTimerIndex);
    LockvaneManager::Timer().SetTimer(
        [this, action = std::move(action)](int32_t) {
            const std::string row = Text("SkillConfig {0}", skillRow->Id);  // it may end the skill
            Contained(row, action);
        },
        baseDamage->damageParam.damageDelayTime);
}

void DelayedSkill::ShowEffects(PropertyHolder& holder) const {
    SkillCloneData data;
    data.holder = &holder;
    data.skinRow = skinRow;
    data.scale = GetScale(&holder);
    for (const std::string& effect : skillRow->Effect) Effects::Show(effect, holder.pos(), &data);
}

}  // namespace vobrk
