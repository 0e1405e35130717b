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
    struct Plan {
        int soldiers = 40;
        bool trees = true;  // what can be left out to see what it costs
        bool casts = true;
        bool paths = true;
        bool bullets = true;
    };

    // Loads the scene from tests/battle/content; the lockstep starts with the next frame.
    explicit Battle(const Plan& plan);
    ~Battle() override;
    static Battle& Instance() { return *instance; }

    // What player `id` does in a tick.
    static SyncedData Input(int id, int32_t tick);

    // Runs the ticks up to this one as fast as they come, with a frame between them now and then.
    void RunTo(int32_t tick);

    // All that has happened so far. WriteDown adds where everybody is and what is pending.
    RawState state;
    void WriteDown();

    // For the fighters.
    const Plan plan;
    int castsAsked = 0, pathsAsked = 0;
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

    static inline Battle* instance = nullptr;

    std::shared_ptr<Template> hero, bullet, soldiers[2];
    std::vector<SceneObject*> spareBullets;
    int enlisted = 0;
};

}  // namespace vobrk
