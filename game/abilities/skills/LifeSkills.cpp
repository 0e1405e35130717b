#include "game/abilities/skills/DelayedSkill.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"

namespace vobrk {

namespace {

// Kills its user.
class DestroyPropertySkill : public DelayedSkill {
    void UseSkill(int holderIndex) override {
        DelayedSkill::UseSkill(holderIndex);
        const PropertyHolder* living = PropertyManager::Instance()->GetHolder(holderIndex);
        if (!living || living->isDead() || living->isDisappear()) return;
        AfterDelay([this, holderIndex] {
            PropertyHolder* holder = PropertyManager::Instance()->GetHolder(holderIndex);
            if (!holder) return;
            ShowEffects(*holder);
            if (holder->isDead()) return;
            holder->DestroyProperty(true, true);
            holder->ArmourHolderDestroy();
        });
    }
};
const Kinds<BaseSkill>::Of<DestroyPropertySkill> destroyProperty;

// Revives its user if it has died in the meantime. It is meant for entities that are just dying.
class RebornSkill : public DelayedSkill {
    void UseSkill(int holderIndex) override {
        DelayedSkill::UseSkill(holderIndex);
        const PropertyHolder* living = PropertyManager::Instance()->GetHolder(holderIndex);
        if (!living || living->isDead()) return;
        AfterDelay([this, holderIndex] {
            PropertyHolder* holder = PropertyManager::Instance()->GetHolder(holderIndex);
            if (!holder) return;
            holder->Reborn(false, true);
            ShowEffects(*holder);
        });
    }
};
const Kinds<BaseSkill>::Of<RebornSkill> reborn;

}  // namespace

}  // namespace vobrk
