#include "game/hud/guide/GuideActors.h"

#include "game/battle/control/BaseAIController.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/rules/CampManager.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/view/characters/AnimatorCharacterRenderController.h"

namespace vobrk {

namespace {

void Recruit(PropertyHolder& person, PropertyHolder& player, const std::string& aiTreePath) {
    SceneObject* object = person.Owner();
    if (auto* talker = object->GetComponent<INpcTalker>()) talker->canNotTalkingAnyMore = true;
    PropertyHolderCloneData leader;
    leader.holder = &player;
    InitCloneObjs(object, leader);
    person.InvincibleState(false);
    CampManager::SetSelfCamp(object, static_cast<int>(CampName::Camp_1));
    if (BaseAIController* ai = person.aiController) {
        ai->SetTalkSelf(nullptr);
        ai->SetWalkAround(false);
        aiTreePath.empty() ? ai->SetSerializeDataAITree() : ai->SetAITree(aiTreePath);
    }
    if (auto* look = object->GetComponent<AnimatorCharacterRenderController>()) look->AddOrChangeShadow();
}

}  // namespace

void SetAITree(const std::string& npcName, const std::string& aiTreePath) {
    MyLockvaneManager::EnterTick([=] {
        PropertyHolder* person = PropertyManager::Instance()->GetHolder(npcName);
        PropertyHolder* player = PropertyManager::LocalPlayer();
        if (person && player) Recruit(*person, *player, aiTreePath);
    });
}

}  // namespace vobrk
