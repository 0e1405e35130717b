#pragma once
#include "engine/base/Jobs.h"
#include "game/lockstep/ICommunicator.h"
#include "game/lockstep/LvPlayerInfo.h"

namespace vobrk {

class InputData;
class LvPlayer;
struct SyncedData;

// The engine of a scene's lockstep as far as it deals with the players: who they are,
// what is sent to them, and whether the simulation runs, rests or has ended.
class AbstractLockstep {
public:
    enum class SimulationState { NOT_STARTED, WAITING_PLAYERS, RUNNING, PAUSED, ENDED };

    // What the engine calls to run the game.
    class Game {
    public:
        virtual void GetLocalData(InputData& record) = 0;  // fills in what the local player does
        // One tick of the game. True when it was paused: then nothing moves.
        virtual bool OnStepUpdate(const std::vector<const InputData*>& inputs, int32_t activePlayer) = 0;
        virtual void OnServerGameStarted() = 0;
        virtual void OnGamePaused() = 0;
        virtual void OnGameUnPaused() = 0;
        virtual void OnGameEnded() = 0;

    protected:
        ~Game() = default;
    };

    static inline AbstractLockstep* instance = nullptr;
    static std::string CurSceneName() { return instance ? instance->curSceneName : std::string(); }

    int32_t ticks = 0;               // the next one to run
    const std::string curSceneName;  // written into inputs, to recognise late ones from the last scene
    std::vector<std::unique_ptr<LvPlayer>> players;  // in the order of joining
    LvPlayer* localPlayer = nullptr;
    bool checksumOk = true;

    LvPlayer* FindPlayer(int32_t id) const;
    LvPlayer& AddPlayer(LvPlayerInfo info, bool isLocal);

    SimulationState State() const { return simulationState; }
    void ForceSetSimulationState(SimulationState state) { simulationState = state; }
    void Run();  // from "not started" to "waiting", and from "waiting" or "paused" to "running"
    void Pause();
    void End();
    void RunSimulation(bool firstRun);  // tells the others, except for the first run

    // Tells the others that this client is ready until they know it. Runs when all are ready.
    void UpdateStart();

    // Records what the local player does, and sends it.
    void UpdateData(int32_t tick);

protected:
    AbstractLockstep(Game& game, ICommunicator* communicator, std::string_view sceneName);
    ~AbstractLockstep();
    AbstractLockstep(const AbstractLockstep&) = delete;

    void RaiseEvent(uint8_t eventCode, const Bytes& message, const std::vector<int32_t>& toPlayers = {});
    virtual void TakeRecord(SyncedData record) = 0;

    Game& game;
    ICommunicator* const communicator;  // none: nobody to talk to

private:
    std::vector<int32_t> People(bool withLocal) const;

    SimulationState simulationState = SimulationState::NOT_STARTED;
    double nextSendStartTime = 0;
    Jobs::Handle sending;
};

}  // namespace vobrk
