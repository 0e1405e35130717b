#include <set>

#include "engine/base/Kinds.h"
#include "game/battle/control/BaseAIController.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/BuffEffects.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/PrefabInit.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/rules/CampManager.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/tables/Skills.h"
#include "game/lockstep/LvFollowTransform2D.h"

namespace vobrk {

static const Kinds<Component>::Of<BaseBehaviorTree> registered;
static const Kinds<Component>::Of<WalkAroundBehaviorTree> registeredWalkAround;
static const Kinds<Component>::Of<TalkBehaviorTree> registeredTalk;

namespace {

// Follows the chain of makers up to the first one who is a player or has no master. Chains may be circles.
PropertyHolder& MasterOf(PropertyHolder& summoner) {
    PropertyHolder* master = &summoner;
    std::set<int> visited{summoner.index};
    while (!master->isPlayer()) {
        PropertyHolder* next = PropertyManager::Instance()->GetHolder(master->FollowTargetIndex());
        if (!next || !visited.insert(next->index).second) break;
        master = next;
    }
    return *master;
}

// It hits as hard as its master's weapon.
void TakeDamageOfWeapon(PropertyHolder& holder, const PropertyHolder& master) {
    const SkillConfigRow* weapon =
        master.equipmentManager ? master.equipmentManager->GetCurWeaponSkillRow() : nullptr;
    if (!weapon) return;
    auto damage = [&](int base) {
        return base + master.GetDamageInternal(base, weapon->DamageType, CauseDamageType::Skill, nullptr);
    };
    holder.addDamageByFollowHolderMin = damage(weapon->Damage.at(1));
    holder.addDamageByFollowHolderMax = damage(weapon->Damage.at(2));
}

}  // namespace

void BaseBehaviorTree::Awake() {
    RestartWhenComplete = true;
    propertyHolder = GetComponent<PropertyHolder>();
}

void BaseBehaviorTree::Init(PropertyHolder& holder) {
    if (holder.health) {
        const Delegate listener = On(this, &BaseBehaviorTree::OnHurt);
        holder.health->onHurt.Remove(listener);
        holder.health->onHurt.Add(listener);
    }
    startPos = holder.pos();
}

void BaseBehaviorTree::Init(const BaseCloneData& data) {
    auto* record = dynamic_cast<const PropertyHolderCloneData*>(&data);
    if (!record || !record->holder || !propertyHolder) return;
    PropertyHolder& summoner = *record->holder;
    PropertyHolder& holder = *propertyHolder;

    const PrefabInit* prefab = GetComponent<PrefabInit>();
    if (!prefab || !prefab->hasOwnCamp) CampManager::SetSelfCamp(Owner(), summoner.Owner()->layer);

    PropertyHolder& master = MasterOf(summoner);
    followTargetIndex = master.index;
    if (dynamic_cast<const CreatePrefabCloneData*>(record)) TakeDamageOfWeapon(holder, master);
    if (master.addCheckDestroyObj) master.addCheckDestroyObj(holder);
    if (master.isPlayer()) {
        holder.belongPlayerHolderIndex = master.index;
        isPlayerCall = true;
        if (holder.npcTalker && !holder.npcTalker->isDontSerialize && *npcKeeper && holder.index != 0) {
            (*npcKeeper)->Register(holder.index, master.index);
        }
    }
    if (!holder.skillController || !holder.skillController->isHaveBuffSkill) return;
    // A copy, since a buff that the entity gets may change the summoner's list.
    for (IAddToSummon* buff :
         std::vector(summoner.addToSummonBuffSkillList.begin(), summoner.addToSummonBuffSkillList.end())) {
        buff->AddToSummon(holder, master.index);
    }
}

void BaseBehaviorTree::OnHurt(const DamageParam& damageParam, int) {
    const PropertyHolder* attacker = PropertyManager::Instance()->GetHolder(damageParam.holderIndex);
    if (!attacker) return;
    damageHolderIndex = attacker->index;
    damageTime = LockvaneManager::Time();
}

void BaseBehaviorTree::SetCallHelp(int holderIndex) {
    callHelpHolderIndex = holderIndex;
    callHelpTime = LockvaneManager::Time();
}

void BaseBehaviorTree::ResetObj() {
    targetIndex = followTargetIndex = damageHolderIndex = callHelpHolderIndex = 0;
    isPlayerCall = cannotRunMoveBehaviour = false;
    sharePath.clear();
    sharePathIndex = 0;
    damageTime = callHelpTime = sharePathValidTime = 0;
    timeDic.clear();
}

void TalkBehaviorTree::Awake() {
    BaseBehaviorTree::Awake();
    RestartWhenComplete = false;
}

void TalkBehaviorTree::EnableBehavior() {
    isFinish = false;
    BaseBehaviorTree::EnableBehavior();
}

void TalkBehaviorTree::ResetObj() {
    BaseBehaviorTree::ResetObj();
    selectIndex = NoAnswer;
    isFinish = false;
    npcTalker = nullptr;
    otherMessageData.clear();
}

void WalkAroundBehaviorTree::Init(SceneObject* points) {
    if (!points) return;
    posArray.clear();
    for (int i = 0; i < points->ChildCount(); i++) {
        if (auto* point = points->Child(i)->GetComponent<LvFollowTransform2D>()) {
            posArray.push_back(point->position());
        }
    }
    points->SetActive(false);
}

}  // namespace vobrk
