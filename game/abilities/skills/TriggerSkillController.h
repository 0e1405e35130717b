#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "game/battle/entity/BuffEffects.h"
#include "game/battle/skills/BaseSkill.h"

namespace vobrk {

struct BuffSkillConfigRow;

// Buffs act on hits as columns like HitTriggerSkillParam say: the occasion (3: the bearer is hit), the least
// interval, then types of damage; or -1 and types of a buff that the other one has; or -2, one such type and
// types of damage. What a buff does to its own bearer never counts.
PropertyHolder* OtherOfHit(const std::vector<int>& param, const DamageParam& damageParam);
bool IsHitMeant(const std::vector<int>& param, const DamageParam& damageParam);

// Skills that an entity fires by itself because of a buff, at most one at a time, by chance.
class TriggerSkillController : public ITriggerSkill {
public:
    // What makes it fire: hits, its bearer's own skills, or the buff's clock. Each has its columns in the
    // row.
    enum class Trigger { Hit, UseSkill, Time };
    TriggerSkillController(const BuffSkillConfigRow& row, PropertyHolder& holder, Trigger trigger);

    void UseSkill(const DamageParam& damageParam) override;  // a hit, by its bearer or on it
    void UseSkill() override;
    void UseSkill2();  // its time has come
    void Stop();

private:
    struct Entry {
        int chance;  // thousandths
        int type;    // where it acts
        std::unique_ptr<BaseSkill> skill;
    };

    void AddSkill(const std::string& id, int chance, int type);
    const Entry* Draw() const;  // none: nothing fires this time

    const BuffSkillConfigRow& row;
    Ref<PropertyHolder> holder;
    std::vector<Entry> skills;
    std::shared_ptr<SkillPosRotHookData> hookData = std::make_shared<SkillPosRotHookData>();
    FP triggerDeltaTime;
    FP nextCanTriggerTime;
};

// Skills and buffs that a buff fires towards somebody: some by chance, or all.
class TriggerSkillAndBuffSkillController {
public:
    // As the columns Trigger… of BuffSkillConfig have them.
    TriggerSkillAndBuffSkillController(PropertyHolder& holder, const BuffSkillConfigRow& row);

    void Use(int targetHolderIndex);
    void Stop();

private:
    void UseConfig(size_t index, PropertyHolder* targetHolder);

    struct Entry {
        std::unique_ptr<BaseSkill> skill;  // none: a buff
        std::shared_ptr<SkillPosRotHookData> hookData;
    };
    const BuffSkillConfigRow& row;
    Ref<PropertyHolder> holder;
    std::vector<Entry> entries;
};

}  // namespace vobrk
