#include "game/battle/control/BaseAIController.h"

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "engine/world/SerializeData.h"
#include "game/battle/entity/BaseStateManager.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/config/tables/Properties.h"
#include "game/core/ComponentUtils.h"
#include "game/core/Conversions.h"
#include "game/core/LayerUtil.h"
#include "game/core/SerializeDataKey.h"
#include "game/lockstep/MyLockvaneManager.h"

namespace vobrk {

static const Kinds<Component>::Of<BaseAIController> registered;

void BaseAIController::ReadFields(FieldReader& reader) {
    reader.Read("walkAroundAITreePath", walkAroundAITreePath);
}

void BaseAIController::Awake() {
    GameBehaviour::Awake();
    stateManager = GetComponent<BaseStateManager>();
    behaviorTree = PluginUtils::GetOrAddComponent<BaseBehaviorTree>(Owner());
    behaviorTree->Wake();
    if (propertyHolder) propertyHolder->baseBehaviourTree = behaviorTree;
}

void BaseAIController::OnDestroy() {
    GameBehaviour::OnDestroy();
    stateManager = nullptr;
    behaviorTree = nullptr;
    walkAroundTree = nullptr;
    talkSelfController.reset();
}

void BaseAIController::OnSyncedStart() {
    // The tree that it brought along from the last level has priority.
    if (!isSetExternalBehavior) SetSerializeDataAITree();
    behaviorTree->Init(*propertyHolder);

    const std::string* delay =
        propertyHolder->serializeData->FindValue(SerializeDataKey::DelayRunAIWhenStartKey);
    const int milliseconds = delay && !delay->empty() ? BaseTypeTranslate::ToInt(*delay) : 0;
    if (milliseconds != 0) nextRunAITime = LockvaneManager::Time() + Utils::ToMilliFP(milliseconds);
    nextRunAITime += LockvaneManager::DeltaTime() * MyLockvaneManager::RunInFirstTick + FP::EN1;

    if (propertyHolder->npcTalker && propertyHolder->propertyConfigRow->HolderType != 1) StartWalkAround();
}

void BaseAIController::StartWalkAround() {
    SceneObject* points = nullptr;
    if (SceneSerializeData* scene = SceneSerializeData::Instance()) {
        const std::string* talk =
            propertyHolder->serializeData->FindValue(SerializeDataKey::NPCTalkConfigKey);
        const LvVector2 place = propertyHolder->pos();
        points = scene->FindObj<SceneObject>((talk ? *talk : "") + "WalkAround");
        if (!points) points = scene->FindObj<SceneObject>(Text("{0}_{1}", place.x.AsInt(), place.y.AsInt()));
    }
    if (!points && walkAroundAITreePath.empty()) return;
    walkAroundTree = PluginUtils::GetOrAddComponent<WalkAroundBehaviorTree>(Owner());
    walkAroundTree->Init(points);
    walkAroundTree->SetExternalBehavior(BehaviorTreeAsset::Load(
        walkAroundAITreePath.empty() ? "^^BaseWalkAround.asset" : walkAroundAITreePath));
    walkAroundTree->EnableBehavior();
    isWalkAround = true;
}

void BaseAIController::SetAITree(const std::string& loadPath) {
    if (isSetExternalBehavior) behaviorTree->DisableBehavior();
    if (loadPath.empty()) return;
    srializeAITreeLoadPath = loadPath;
    behaviorTree->startPos = propertyHolder->pos();
    behaviorTree->timeDic.clear();
    isSetExternalBehavior = true;
    behaviorTree->SetExternalBehavior(BehaviorTreeAsset::Load(loadPath));
    behaviorTree->EnableBehavior();
}

void BaseAIController::SetSerializeDataAITree() {
    const std::string* tree = propertyHolder->serializeData->FindValue(SerializeDataKey::AITreeKey);
    SetAITree(tree ? *tree : "");
}

void BaseAIController::SetTalkSelf(const TalkSelfConfigRow* row) {
    if (!talkSelfController && row && *makeTalkSelf) talkSelfController = (*makeTalkSelf)(*propertyHolder);
    if (talkSelfController) talkSelfController->Init(row);
}

void BaseAIController::OnSyncedUpdate() {
    if (propertyHolder->isDead()) return RestHook();
    const bool isTalking = propertyHolder->npcTalker && propertyHolder->npcTalker->isTalking();
    if (isTalking || (stateManager && !stateManager->CanRunAITree()) || !isActive) return;
    if (behaviorTree->isPlayerCall && !isCallOnFollowTargetDisappear) {
        const PropertyHolder* master =
            PropertyManager::Instance()->GetHolder(behaviorTree->followTargetIndex);
        if (master && master->isDisappear()) {
            isCallOnFollowTargetDisappear = true;
            if (!OnFollowTargetDisappear()) return;
        }
    }
    if (nextRunAITime > LockvaneManager::Time() || isDisable) return;
    DropHiddenTarget();
    if (isSetExternalBehavior) BehaviorManager::Tick(behaviorTree);
    if (talkSelfController) talkSelfController->Tick();
    if (isWalkAround) BehaviorManager::Tick(walkAroundTree);
    nextRunAITime = LockvaneManager::Time() + RunAIDeltaTime;
}

// Gives up an enemy that can't be targeted any more.
void BaseAIController::DropHiddenTarget() {
    const PropertyHolder* target = PropertyManager::Instance()->GetHolder(behaviorTree->targetIndex);
    if (target && target->cannotSetAsTarget &&
        LayerUtil::GameObjectInLayerMask(target->Owner(), propertyHolder->AttackLayerMask())) {
        behaviorTree->targetIndex = 0;
    }
}

bool BaseAIController::OnFollowTargetDisappear() {
    propertyHolder->SetDisappear(true);
    isDisable = true;
    return false;
}

void BaseAIController::Serialize(CarriedData& dic) {
    using enum SerializeKey;
    if (PlayerDataSerializeUtil::CheckNeedSerialize(BaseAIControllerBehaviourTree)) {
        dic[BaseAIControllerBehaviourTree] = srializeAITreeLoadPath;
    }
}

void BaseAIController::DeSerialize(const CarriedData& dic) {
    std::string tree;
    const bool isCarried =
        PlayerDataSerializeUtil::CheckNeedDeserialize(SerializeKey::BaseAIControllerBehaviourTree, dic, tree);
    // An empty one would end the tree that plays for an absent player.
    if (isCarried && !tree.empty()) SetAITree(tree);
}

void BaseAIController::ResetObj() {
    if (isSetExternalBehavior) behaviorTree->DisableBehavior();
    isSetExternalBehavior = isDisable = isCallOnFollowTargetDisappear = false;
    isActive = true;
    nextRunAITime = 0;
    SetTalkSelf(nullptr);
}

}  // namespace vobrk
