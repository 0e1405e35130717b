#pragma once
#include "engine/world/Template.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/lockstep/Neighbours.h"
#include "tests/battle/RawState.h"

namespace vobrk {

// A battle of everything that the lockstep offers: bodies that push each other between
// walls, casts, moving and standing trigger areas, path searches, behaviour trees, timers,
// random draws, objects from pools and objects that are made and destroyed. Nobody plays
// it: what the players do follows from the tick. Runs that differ anywhere have different
// hashes.
class Battle : public ILockstepRoom {
public:
    // Loads the scene from tests/battle/content; the lockstep starts with the next frame.
    explicit Battle(int soldiers);
    ~Battle() override;
    static Battle& Instance() { return *instance; }

    // What player `id` does in a tick.
    static SyncedData Input(int id, int32_t tick);

    // Runs on until this tick as fast as it can, with a frame between ticks now and then.
    void RunTo(int32_t tick);

    std::function<void(int32_t tick)> onTick;  // at the end of each, before its bodies move

    // All that has happened so far. WriteDown adds where everybody is and what is pending.
    RawState state;
    void WriteDown();

    // For the fighters.
    const int soldiers;
    int casts = 0, paths = 0;  // asked for
    double treeSeconds = 0;    // while costs are measured
    void Enlist(FP delay);
    void Shoot(const LvVector2& from, FP angle, int targetMask);
    void GiveBack(SceneObject& bullet);
    static LvVector2 FreePlace();  // drawn

    bool IsComplete() const override { return true; }
    int32_t RandomSeed() const override { return 20261222; }
    int64_t StartTime() const override { return 0; }
    std::string SyncedDataSceneName() const override { return {}; }
    Connection GetPlayerConnection(int playerId) const override;
    std::string GetPlayerName(int) const override { return {}; }
    std::vector<std::pair<uint8_t, std::string>> RecordedPlayers() const override;
    std::vector<SyncedData> TakeRecordedData() override { return {}; }
    int RecordLocalPlayerSelect() const override { return 0; }

private:
    void OnGameStarted();
    void OnStepUpdateEnd() {
        if (onTick) onTick(LockvaneManager::Ticks());
    }

    static inline Battle* instance = nullptr;

    std::shared_ptr<Template> hero, bullet, camps[2];
    std::vector<SceneObject*> bullets, spareBullets;
    int enlisted = 0;
};

}  // namespace vobrk
