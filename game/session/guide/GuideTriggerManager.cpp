#include "game/session/guide/GuideTriggerManager.h"

#include <map>

#include "engine/world/SceneLoader.h"
#include "engine/world/SerializeData.h"
#include "game/account/Lessons.h"
#include "game/account/connection/LogManager.h"
#include "game/battle/BattleState.h"
#include "game/battle/Notices.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/core/SceneName.h"
#include "game/core/SerializeDataKey.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/lockstep/Later.h"
#include "game/online/QuillonNetwork.h"
#include "game/session/end/RunReport.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<GuideTriggerManager> guideTriggerManager;
const Kinds<Component>::Of<RoomTriggerManager> roomTriggerManager;

// Reports how far new players get.
void TellChannel(const std::string& event) {
    if (auto& tell = RunReport::hooks->tellChannel) tell(event, {{"result", "1"}});
}

void TellDirector(std::string_view event, BaseTrigger& trigger) { Raise(event, &trigger); }

}  // namespace

TriggerManager::Parts GuideTriggerManager::RegisterTrigger(BaseTrigger& trigger) {
    if (trigger.triggerType == TriggerType::ChangeScene) {
        TellDirector(EventName::BeginnerGuideEvent::OnChangeSceneTriggerRegister, trigger);
    } else if (trigger.triggerType == TriggerType::Treasure) {
        TellDirector(EventName::BeginnerGuideEvent::OnTreasureTriggerRegister, trigger);
    }
    return TriggerManager::RegisterTrigger(trigger);
}

void GuideTriggerManager::Trigger(BaseTrigger& trigger, PropertyHolder& holder) {
    if (trigger.triggerType == TriggerType::Active) {
        TellDirector(EventName::BeginnerGuideEvent::OnActiveTriggerTrigger, trigger);
    } else if (trigger.triggerType == TriggerType::Treasure) {
        TellDirector(EventName::BeginnerGuideEvent::OnTreasureTriggerOpen, trigger);
    } else if (trigger.triggerType == TriggerType::Shop) {
        LogManager::LogEventToServer(40005, {"0", "5"});
    }
    TriggerManager::Trigger(trigger, holder);
    if (!trigger.isDestroy) GetGuideKeyValue(trigger);
}

void GuideTriggerManager::GetGuideKeyValue(const BaseTrigger& trigger) {
    static const std::map<std::string, std::string, std::less<>> eventNames = {{"guideTips1", "45002"},
                                                                               {"guideTips2", "45004"},
                                                                               {"PrologueTips1", "43004"},
                                                                               {"PrologueTips2", "43006"}};
    if (!trigger.serializeData) return;
    for (const SerializeData::Data* data : trigger.serializeData->FindAll(SerializeDataKey::GuideKey)) {
        const std::string& key = data->strValue;
        if (key.empty()) continue;
        if (key != "guideTips1" && key != "guideTips2") Notices::OpenPanel("GuideIntroduceNotification", key);
        if (auto event = eventNames.find(key); event != eventNames.end()) TellChannel(event->second);
    }
}

void GuideTriggerManager::ChangeScene(BaseTrigger* trigger, ChangeSceneType) {
    if (std::exchange(battleState->isChangeScene, true)) return;
    Raise(EventName::GameEvent::OnCountDown, false);
    if (trigger && trigger->onDisappear) trigger->onDisappear();
    Later(FP(1200) / 1000, MoveOn);
}

void GuideTriggerManager::MoveOn() {
    std::string next = SceneSerializeData::Value(SerializeDataKey::NextSceneKey);
    if (SceneName::IsBeginnerGuide1()) {
        *PlayerDataDic = std::nullopt;
        next = SceneName::Scene_Lobby;
    } else if (next == SceneName::Scene_Lobby) {
        GoToLobby();
    } else if (const PropertyHolder* player = PropertyManager::LocalPlayer()) {
        if (!*PlayerDataDic) PlayerDataDic->emplace();
        PlayerDataSerializeUtil::Serialize(player->Owner(), **PlayerDataDic);
    }
    SceneLoader::Load(next, true);
}

// The prologue is done.
void GuideTriggerManager::GoToLobby() {
    Lessons::Finish(Lessons::Prologue);
    *PlayerDataDic = std::nullopt;
    TellChannel("43009");
}

}  // namespace vobrk
