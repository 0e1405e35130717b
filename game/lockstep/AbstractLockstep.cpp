#include "game/lockstep/AbstractLockstep.h"

#include <algorithm>

#include "engine/base/InTick.h"
#include "engine/world/World.h"
#include "game/core/ReplayRecord.h"
#include "game/lockstep/LvPlayer.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/lockstep/SyncedData.h"
#include "game/online/ClientCodes.h"

namespace vobrk {

AbstractLockstep::AbstractLockstep(Game& game, ICommunicator* communicator, std::string_view sceneName)
    : curSceneName(ToAscii(sceneName)), game(game), communicator(communicator) {
    instance = this;
    InTick::isGuarded = true;
}

AbstractLockstep::~AbstractLockstep() {
    sending.Wait();
    if (communicator) communicator->Close();
    if (instance != this) return;
    instance = nullptr;
    InTick::isGuarded = false;
}

LvPlayer* AbstractLockstep::FindPlayer(int32_t id) const {
    for (auto& player : players) {
        if (player->playerInfo->id == id) return player.get();
    }
    return nullptr;
}

LvPlayer& AbstractLockstep::AddPlayer(LvPlayerInfo info, bool isLocal) {
    if (FindPlayer(info.id)) throw std::invalid_argument("two players with one id");
    LvPlayer& player = *players.emplace_back(std::make_unique<LvPlayer>(std::move(info)));
    if (isLocal) localPlayer = &player;
    return player;
}

void AbstractLockstep::Run() {
    switch (simulationState) {
        case SimulationState::NOT_STARTED:
            simulationState = SimulationState::WAITING_PLAYERS;
            break;
        case SimulationState::WAITING_PLAYERS:
            game.OnServerGameStarted();
            simulationState = SimulationState::RUNNING;
            break;
        case SimulationState::PAUSED:
            game.OnGameUnPaused();
            simulationState = SimulationState::RUNNING;
            break;
        default:
            break;
    }
}

void AbstractLockstep::Pause() {
    if (simulationState != SimulationState::RUNNING) return;
    game.OnGamePaused();
    simulationState = SimulationState::PAUSED;
}

void AbstractLockstep::End() {
    if (simulationState == SimulationState::ENDED) return;
    game.OnGameEnded();
    simulationState = SimulationState::ENDED;
}

std::vector<int32_t> AbstractLockstep::People(bool withLocal) const {
    std::vector<int32_t> ids;
    for (auto& player : players) {
        bool isMeant = !player->playerInfo->IsComputer() && (withLocal || player.get() != localPlayer);
        if (isMeant) ids.push_back(player->playerInfo->id);
    }
    return ids;
}

void AbstractLockstep::RunSimulation(bool firstRun) {
    Run();
    if (!firstRun)
        RaiseEvent(EventCode::SimulationCode, {static_cast<uint8_t>(SimulationEvent::Run)}, People(false));
}

void AbstractLockstep::UpdateStart() {
    const bool isWaiting = simulationState == SimulationState::WAITING_PLAYERS;
    const bool isReplay = ReplayRecord::replayMode == ReplayMode::LOAD_REPLAY;
    // While the others don't know that this client is ready, it gets no inputs. It repeats the message, since
    // the first one may get lost when the connection breaks.
    const bool isKnown = isReplay || !localPlayer || localPlayer->sentSyncedStart;
    if (!isWaiting && isKnown) return;
    bool allReady =
        std::all_of(players.begin(), players.end(), [](auto& player) { return player->sentSyncedStart; });
    if (isWaiting && (allReady || isReplay)) {
        RunSimulation(false);
    } else if (World::Time().sinceSceneLoaded >= nextSendStartTime) {
        // A late client is sent all inputs again for each of these messages, so it sends them less often.
        nextSendStartTime = World::Time().sinceSceneLoaded + (MyLockvaneManager::HasStopwatch() ? 2 : 0.5);
        SyncedInfo ready;
        ready.playerId = localPlayer ? localPlayer->playerInfo->id : 0;
        ready.sceneName = curSceneName;
        RaiseEvent(EventCode::SyncedGameStartCode, ready.Encode(), People(true));
    }
    if (isWaiting && MyLockvaneManager::HasStopwatch())
        Run();  // the server's clock runs: nobody waits for the last one
}

void AbstractLockstep::UpdateData(int32_t tick) {
    if (ReplayRecord::replayMode == ReplayMode::LOAD_REPLAY || !localPlayer) return;
    SyncedData record(localPlayer->playerInfo->id, tick, curSceneName);
    game.GetLocalData(record.inputData);
    if (MyLockvaneManager::IsSimulation()) return TakeRecord(std::move(record));
    if (!communicator) return;
    // The components have been asked here, on the main thread. The job gets a finished copy.
    sending = Jobs::Run(
        [this, record = std::move(record), to = People(true)] {
            communicator->OpRaiseEventInThread(EventCode::SendCode, SyncedData::Encode({&record, 1}), to);
        },
        sending);
}

void AbstractLockstep::RaiseEvent(uint8_t eventCode, const Bytes& message,
                                  const std::vector<int32_t>& toPlayers) {
    if (communicator) communicator->OpRaiseEvent(eventCode, message, true, toPlayers);
}

}  // namespace vobrk
