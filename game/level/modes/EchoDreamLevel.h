#pragma once
#include "game/lockstep/LockvaneBehaviour.h"

namespace vobrk {

struct EchoDreamLevelConfigRow;
struct EchoDreamNodeConfigRow;

// A level of an echo dream and its time. When that is over the run goes on if the way out is open, and is
// lost if it isn't.
class EchoDreamLevel : public LockvaneBehaviour {
public:
    enum class Status { Running, GateOpen, Passed, Failed };

    static EchoDreamLevel* Instance() { return current.Get(); }  // of this scene, or none
    static const EchoDreamNodeConfigRow* GetNodeConfig();        // none where there is none
    static const EchoDreamLevelConfigRow* GetLevelConfig();
    static void PassLevel();
    static void Wait();  // stays in the level that it has passed, as long as there is time

    Status levelStatus = Status::Running;
    int SecondsLeft() const;
    bool IsLastLevel() const;

    void OnSyncedStart() override;
    void OnSyncedUpdate() override;

protected:
    void Awake() override;

private:
    void OnCreateWarpGate();
    void AddTime();
    void TimeOut();

    static inline Ref<EchoDreamLevel> current;
    const EchoDreamNodeConfigRow* nodeRow = nullptr;
    const EchoDreamLevelConfigRow* levelRow = nullptr;  // none: no end
    bool isResultDue = false;
    int timeBefore = 0;  // of the levels before, in seconds
    bool hasTime = false;
};

}  // namespace vobrk
