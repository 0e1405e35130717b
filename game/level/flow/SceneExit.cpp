#include "engine/world/SerializeData.h"
#include "engine/world/Template.h"
#include "game/battle/BattleState.h"
#include "game/battle/CountedEvents.h"
#include "game/battle/Notices.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/objects/LegalPosition.h"
#include "game/config/GameType.h"
#include "game/config/tables/BigMaps.h"
#include "game/config/tables/Modes.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/core/ReplayRecord.h"
#include "game/core/SerializeDataKey.h"
#include "game/level/flow/DreamRewards.h"
#include "game/level/flow/OwnDrops.h"
#include "game/level/flow/ProcessManager.h"
#include "game/level/flow/RewardChoice.h"
#include "game/level/flow/TriggerManager.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/lockstep/AstarFindNode.h"
#include "game/lockstep/Later.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/online/QuillonNetwork.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/run/RoomFields.h"

// The way out of a level: the gate, and what comes behind it.
namespace vobrk {

namespace {

// Where the players can reach a gate that was asked for at `pos`: there, if a living player is in the same
// area, otherwise at the place of the first living player.
LvVector2 ReachablePlace(const LvVector2& pos) {
    const uint32_t area = AstarFindNode::GetPosArea(pos);
    const PropertyHolder *first = nullptr, *anyone = nullptr;
    for (auto& player : LockvaneManager::Players()) {
        const PropertyHolder* holder = PropertyManager::Instance()->GetHolder(player->trueIndex);
        if (!anyone) anyone = holder;
        if (!holder || holder->isDead() || !player->isActive) continue;
        if (AstarFindNode::GetPosArea(holder->pos()) == area) return pos;
        if (!first) first = holder;
    }
    if (first) return first->pos();
    return anyone && AstarFindNode::GetPosArea(anyone->pos()) != area ? anyone->pos() : pos;
}

}  // namespace

void TriggerManager::CreateWarpGate(const LvVector2& pos, const LvVector2& size, bool isForce) {
    TriggerManager* level = instance();
    if (!level || (std::exchange(level->isCreatedWarpGate, true) && !isForce)) return;
    const std::string gate =
        Run().gameType == GameType::EchoDream ? "^^WarpGateImmediately.prefab" : "^^WarpGate.prefab";

    Utils::LegalPositionRequest request;
    request.playerPosition = isForce ? pos : ReachablePlace(pos);
    request.playerSize = size;
    if (!isForce) request.createObjSize = Utils::GetCalculateLegalPositionPrefabSize(nullptr, gate);
    request.canCenter = isForce;
    request.checkFastPhysicsLayerMask = CampManager::PickUpMask;
    Later(1, [request, gate] {
        Utils::CalculateLegalPosition(request, [gate](const std::vector<LvVector2>& places) {
            GameResourceManager::LoadSyncAndSyncInstantiate(gate, places.at(0), 0);
        });
    });
    CountedEvent::CreateWarpGate.Raise();
    Raise(EventName::GameEvent::OnCreateWarpGate);
    CountedEvent::MapHPAndShield.Raise();
    CountedEvent::MapMaxSpeed.Raise();
}

bool TriggerManager::IsChangeScene() const { return battleState->isChangeScene; }

void TriggerManager::ChangeScene(BaseTrigger* trigger, ChangeSceneType changeSceneType) {
    const ProcessManager* level = ProcessManager::Instance();
    if (level && level->isTargetLost) return;
    if (std::exchange(battleState->isChangeScene, true)) return;
    Raise(EventName::GameEvent::OnCountDown, false);
    if (trigger && trigger->onDisappear) trigger->onDisappear();
    OwnDrops::Fetch();
    Later(trigger ? FP(1200) / 1000 : FP(), [this, changeSceneType] {
        if (IsRunEnd()) {
            CountedEvent::LevelPass.Raise();
            ProcessManager::EndRun(true);
        } else if (!rewardChoice->ShowRewardNotification(changeSceneType)) {
            MasterClientChangeToNextScene();
        }
    });
}

bool TriggerManager::IsRunEnd() {
    if (Run().gameType == GameType::LongMap) return Run().IsLongBigMapEnd();
    return Run().bigMapPathIndex == -1 || SceneSerializeData::Value(SerializeDataKey::NextSceneKey).empty();
}

void TriggerManager::MasterClientChangeToNextScene() {
    // If a potion still offers a card, the players choose now: they can't later.
    if (!dreamRewards->AreAllChosen()) {
        Later(FP::Half, [this] { MasterClientChangeToNextScene(); });
        return;
    }
    Later(ShowLongMap(), [this] {
        if (!std::exchange(isDispatchLevelPass, true)) CountedEvent::LevelPass.Raise();
        const bool isReplay = ReplayRecord::replayMode == ReplayMode::LOAD_REPLAY;
        if (isReplay && (!QuillonNetwork::inRoom() || QuillonNetwork::isMasterClient())) {
            ReplayRecord::ReplayLevel++;
            Run().SetScene("", true);
        } else {
            ChangeSceneInGameAction();
        }
    });
}

// Before the last scene of a long run the players see how far they have come. Returns how long that takes.
FP TriggerManager::ShowLongMap() {
    if (Run().gameType != GameType::LongMap || Run().bigMapPathIndex != -1) return 0;
    auto* row = LongBigMapConfig::Instance->Get(Run().specialMapRow);
    if (row->Num != static_cast<int>(Run().specialMapIntArray.size()) || row->SceneName.empty()) return 0;
    RoomProperties next;
    Run().SelectNextLongMap(next);
    if (next.Scene() != row->SceneName[0]) return 0;
    constexpr std::string_view EndStart = "2";
    Notices::OpenPanel("NewLongMapAnimatorNotification", std::string(EndStart));
    return 5;
}

void TriggerManager::ChangeSceneInGameAction() {
    const bool isLongMap = Run().gameType == GameType::LongMap;
    if (isLongMap && Run().bigMapPathIndex != -1 && specialScene.empty()) {
        ILockvaneUISelect* choice = hooks->chooseWay ? hooks->chooseWay() : nullptr;
        if (choice) MyLockvaneManager::SetLockvaneUISelect(choice);
    } else {
        GoOnTo([isLongMap] { return isLongMap ? "" : NextScene(); });
    }
}

void TriggerManager::GoOnTo(std::function<std::string()> nextScene) {
    GoOnTo(Run().syncedDataSceneName, std::move(nextScene));
}

void TriggerManager::GoOnTo(const std::string& fromScene, std::function<std::string()> nextScene) {
    if (LockvaneManager::isArbitrationPlayer()) {
        Run().ChangeSceneInGame(fromScene, nextScene(), specialScene);
        if (QuillonNetwork::networkingPeer) QuillonNetwork::SendOutgoingCommands();
    }
    Later(1, [=, this] { GoOnTo(fromScene, nextScene); });
}

std::string TriggerManager::NextScene() {
    const RoomCustomDataManager& run = Run();
    std::string next;
    if (run.gameType == GameType::DeepDark) {
        if (auto* row = DeepDarkMapConfig::Instance->TryGet(run.level + 1)) next = row->ID;
    } else if (run.gameType == GameType::SeasonAdventure) {
        next = run.GetSceneInMapRandomConfig("SeasonAdventure", false);
    } else if (run.gameType == GameType::IDB && run.difficulty == 1) {
        next = run.GetSceneInMapRandomConfig("IDB", false);
    }
    return next.empty() ? SceneSerializeData::Value(SerializeDataKey::NextSceneKey) : next;
}

}  // namespace vobrk
