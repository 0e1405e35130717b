#pragma once
#include "engine/base/Routine.h"
#include "engine/world/Component.h"
#include "game/lockstep/Neighbours.h"
#include "game/session/run/RunFiles.h"

namespace vobrk {

class MyDefaultLockstep;

// In the scene of a run that is played alone: saves what is played. If the run was saved before, the saved
// inputs are played first, and the run goes on from there.
class RunSaver : public Component, public ITickRecorder {
public:
    // The run is over: from here on nothing of it is written.
    static void Stop();

    static Routine TellPlace();  // to the service: the player isn't in the town

    void SetSyncedData(const std::vector<const SyncedData*>& records, int32_t tick) override;

protected:
    void Awake() override;
    void Start() override;
    void OnDestroy() override;

private:
    void Update() override;

    void SaveRoomData();
    Routine LoadSyncedData();
    static std::vector<SyncedData> SavedInputs();
    static void GoOn(MyDefaultLockstep& lockstep);

    static inline Ref<RunSaver> current;

    RunFiles files;
    bool isSaving = true;
    double nextWrite = 0;
};

}  // namespace vobrk
