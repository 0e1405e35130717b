#include "game/level/talks/BaseTalkController.h"

#include "engine/base/Kinds.h"
#include "game/battle/control/BaseInputController.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/core/ComponentUtils.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/lockstep/FastPhysicsItem.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<BaseTalkController> registered;

using Event = EventName::GameEvent;

NPCTalker* TalkerOf(const FastPhysicsItem* item) {
    return item ? item->customData2.As<NPCTalker>() : nullptr;
}

}  // namespace

void BaseTalkController::Awake() {
    GameBehaviour::Awake();
    // The AI must wake first: it looks for a behaviour tree and would take the one for talks.
    if (auto* ai = GetComponent<BaseAIController>()) ai->Wake();
    talkTree = PluginUtils::GetOrAddComponent<TalkBehaviorTree>(Owner());
    talkTree->Wake();
}

void BaseTalkController::OnDestroy() {
    GameBehaviour::OnDestroy();
    if (_isEnterTalk && curTalker && LockvaneManager::instance()) curTalker->ExitTalk();
}

void BaseTalkController::Raise(std::string_view event) const {
    vobrk::Raise(Text("{0}{1}", event, propertyHolder->index));
}

bool BaseTalkController::IsTalk(FastPhysicsItem* item) const {
    const NPCTalker* talker = TalkerOf(item);
    return talker && talker->CanTalk();
}

void BaseTalkController::AutoTalk(FastPhysicsItem* item) {
    NPCTalker* talker = TalkerOf(item);
    if (!talker || curTalker.Get() == talker) return;
    EndAutoTalk();
    curTalker = talker;
    isListening = true;
    talkTree->SetExternalBehavior(talker->behaviorResource);
    talkTree->npcTalker = talker;
    talkTree->selectIndex = TalkBehaviorTree::NoAnswer;
    talkTree->otherMessageData.clear();
    talkTree->EnableBehavior();
    BehaviorManager::Tick(talkTree);
}

void BaseTalkController::EndAutoTalk() {
    if (!isListening) return;
    if (NPCTalker* talker = curTalker.Get(); talker && _isEnterTalk) talker->ExitTalk();
    Forget();
    if (_isEnterTalk) ExitTalk();
}

void BaseTalkController::Forget() {
    isListening = false;
    talkTree->DisableBehavior();
    talkTree->npcTalker = nullptr;
    curTalker = {};
    Raise(Event::OnNewTalkEnd);
    Raise(Event::OnTalkEnd);
}

// A negative answer refuses. It doesn't begin a talk, since nothing can hurt a player who talks.
void BaseTalkController::SetTalkSelect(int index) {
    if ((index < 0 && !_isEnterTalk) || !BeginAnswer()) return;
    if (propertyHolder->isLocalPlayer()) vobrk::Raise(Event::OnNewSelect, index);
    talkTree->selectIndex = index;
    EndAnswer();
}

void BaseTalkController::SetOtherMessage(const std::string& data) {
    if (!BeginAnswer()) return;
    talkTree->otherMessageData = data;
    EndAnswer();
}

bool BaseTalkController::BeginAnswer() {
    if (!curTalker) return false;
    if (_isEnterTalk) return true;
    if (!curTalker->CanTalk()) return false;
    curTalker->EnterTalk();
    EnterTalk();
    return true;
}

void BaseTalkController::EndAnswer() {
    BehaviorManager::Tick(talkTree);
    talkTree->selectIndex = TalkBehaviorTree::NoAnswer;
    talkTree->otherMessageData.clear();
    if (talkTree->isFinish || !talkTree->IsRunning()) EndAutoTalk();
}

void BaseTalkController::EnterTalk() {
    _isEnterTalk = true;
    if (propertyHolder->inputController) propertyHolder->inputController->SetCanBaseOperationInput(false);
    propertyHolder->InvincibleState(true);
    Raise(Event::OnNewTalkBegin);
}

void BaseTalkController::ExitTalk() {
    _isEnterTalk = false;
    if (propertyHolder->inputController) propertyHolder->inputController->SetCanBaseOperationInput(true);
    propertyHolder->InvincibleState(false);
}

// Ends the talk if the other one is gone, or if the player has left the hero to the AI: no answer will come.
void BaseTalkController::OnSyncedUpdate() {
    const BaseInputController* input = propertyHolder->inputController;
    const bool isAway = _isEnterTalk && input && input->isHandUp();
    if (isListening && (!curTalker || isAway)) EndAutoTalk();
}

}  // namespace vobrk
