#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/battle/damage/CastDamage.h"
#include "game/battle/objects/CloneData.h"
#include "game/battle/skills/BaseSkill.h"

namespace vobrk {

// A skill that moves its user somewhere. During the move, the user can't be pushed, and can't act or turn by
// itself. The skill uses other skills on the way.
class SelfMovingSkill : public BaseSkill {
public:
    void InitUserSkillObj(Component* user, std::shared_ptr<const SkillPosRotHookData> hookData) override;
    void Stop(int holderIndex) override;
    SkillCloneData* skillCloneData() override { return &cloneData; }

protected:
    void Init() override;
    void CreateOwnSkills(const std::vector<std::string>& skills);

    // Ends any other skill that moves the same user. That one must first restore what it has changed.
    void TakeOver(PropertyHolder& holder);
    void Hold(PropertyHolder& holder, FP time);   // for this time and 0.1 s more
    static void Release(PropertyHolder& holder);  // before the time of Hold is over
    static LvVector2 PlaceOf(const PropertyHolder& holder);
    static void JumpTo(PropertyHolder& holder, const LvVector2& pos);  // the view shows it there at once
    SkillCloneData& EffectData(PropertyHolder& holder);

    std::shared_ptr<CastDamage> castDamage;  // the same object as baseDamage
    std::vector<std::unique_ptr<BaseSkill>> ownSkills;

private:
    SkillCloneData cloneData;
};

}  // namespace vobrk
