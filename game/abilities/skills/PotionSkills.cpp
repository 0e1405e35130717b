#include "game/abilities/skills/DelayedSkill.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/pack/BottleManager.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/tables/Skills.h"

namespace vobrk {

namespace {

// Its user drinks potions.
class UseBottleSkill : public DelayedSkill {
protected:
    void UseSkill(int holderIndex) override {
        DelayedSkill::UseSkill(holderIndex);
        Drink(holderIndex);
        baseDamage->HandleStateAndMoveSpeed(PropertyManager::Instance()->GetHolder(holderIndex));
    }

    void Drink(int holderIndex) {
        AfterDelay([this, holderIndex] {
            PropertyHolder* holder = PropertyManager::Instance()->GetHolder(holderIndex);
            if (!holder || holder->isDead()) return;
            OrderedMap<std::string, int> bottles;
            for (const std::string& bottle : skillRow->BottleName) bottles[bottle]++;
            for (auto& [bottle, count] : bottles) holder->bottleManager->UseBottle(bottle, count, false);
        });
    }
};
const Kinds<BaseSkill>::Of<UseBottleSkill> useBottle;

// For followers: the master drinks the potions and gets the buffs.
class ForMasterSkill : public UseBottleSkill {
    void UseSkill(int holderIndex) override {
        PropertyHolder* follower = PropertyManager::Instance()->GetHolder(holderIndex);
        if (!follower || follower->isPlayer()) return;
        PropertyHolder* master = PropertyManager::Instance()->GetHolder(follower->FollowTargetIndex());
        if (!master) return;
        DelayedSkill::UseSkill(master->index);
        Drink(master->index);
        baseDamage->HandleStateAndMoveSpeed(follower);
        if (!master->equipmentManager || !master->skillController) return;
        for (const std::string& buff : skillRow->BuffSkillName) {
            master->skillController->AddBuffSkill(buff, master->index, 0);
        }
    }
};
const Kinds<BaseSkill>::Of<ForMasterSkill> forMaster;

}  // namespace

}  // namespace vobrk
