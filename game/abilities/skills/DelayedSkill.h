#pragma once
#include <functional>

#include "game/battle/damage/Damage.h"
#include "game/battle/skills/BaseSkill.h"

namespace vobrk {

// A skill that does something other than damage. It waits as long as its row says for damage. The row's
// states and moves of the attacker count, too.
class DelayedSkill : public BaseSkill {
protected:
    void Init() override;
    FP GetLastTime() const override;

    void AfterDelay(std::function<void()> action);  // not if the skill is stopped before
    void ShowEffects(PropertyHolder& holder) const;
};

}  // namespace vobrk
