#include "game/level/modes/EchoDreamLevel.h"

#include <utility>

#include "game/battle/Notices.h"
#include "game/config/tables/EchoDream.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/level/flow/TriggerManager.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

namespace {

void ShowResult(bool isPassed) {
    Notices::OpenPanel("EchoDreamCountNotification", isPassed ? "true" : "false");
}

}  // namespace

const EchoDreamNodeConfigRow* EchoDreamLevel::GetNodeConfig() {
    return Instance() ? Instance()->nodeRow : nullptr;
}
const EchoDreamLevelConfigRow* EchoDreamLevel::GetLevelConfig() {
    return Instance() ? Instance()->levelRow : nullptr;
}

void EchoDreamLevel::Awake() {
    current = this;
    EventDispatcher::Instance().AddListener(EventName::GameEvent::OnCreateWarpGate,
                                            On(this, &EchoDreamLevel::OnCreateWarpGate));
}

void EchoDreamLevel::OnSyncedStart() {
    timeBefore = Run().echoDreamCurrentTime;
    nodeRow = EchoDreamNodeConfig::Instance->TryGet(Run().echoDreamCurrentNode);
    const auto level = static_cast<size_t>(Run().level - 1);
    if (nodeRow && level < nodeRow->LevelID.size())
        levelRow = EchoDreamLevelConfig::Instance->TryGet(nodeRow->LevelID[level]);
}

int EchoDreamLevel::SecondsLeft() const {
    return levelRow ? levelRow->Time - LockvaneManager::Time().AsInt() : 0;
}

bool EchoDreamLevel::IsLastLevel() const { return nodeRow && std::ssize(nodeRow->LevelID) == Run().level; }

void EchoDreamLevel::OnSyncedUpdate() {
    // The game was closed before the player had seen the results, so they are shown now.
    if (isResultDue && !LockvaneManager::IsReconnecting()) {
        isResultDue = false;
        ShowResult(true);
    }
    const bool isOpen = levelStatus == Status::Running || levelStatus == Status::GateOpen;
    if (levelRow && isOpen && SecondsLeft() < 1) TimeOut();
}

void EchoDreamLevel::TimeOut() {
    AddTime();
    if (levelStatus == Status::Running) {
        levelStatus = Status::Failed;
        return ShowResult(false);
    }
    levelStatus = Status::Passed;
    if (IsLastLevel()) return ShowResult(true);
    const int next = nodeRow->LevelID.at(Run().level);
    TriggerManager::instance()->GoOnTo([next] { return EchoDreamLevelConfig::Instance->Get(next)->Scene; });
}

// If a way out opens after the time is up, the run is still lost.
void EchoDreamLevel::OnCreateWarpGate() {
    if (levelStatus != Status::Failed) levelStatus = Status::GateOpen;
}

void EchoDreamLevel::PassLevel() {
    EchoDreamLevel* level = Instance();
    if (!level || level->levelStatus == Status::Passed || level->levelStatus == Status::Failed) return;
    level->levelStatus = Status::Passed;
    level->isResultDue = LockvaneManager::IsReconnecting();
    level->AddTime();
}

void EchoDreamLevel::Wait() {
    if (Instance() && Instance()->levelStatus == Status::Passed) Instance()->levelStatus = Status::GateOpen;
}

// Adds the time of this level once: when the way out is taken or the clock runs out. Staying in the level
// after that costs nothing.
void EchoDreamLevel::AddTime() {
    if (!std::exchange(hasTime, true) && LockvaneManager::isArbitrationPlayer())
        Run().SetEchoDreamTime(timeBefore + LockvaneManager::Time().AsInt());
}

}  // namespace vobrk
