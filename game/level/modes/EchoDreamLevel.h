#pragma once
#include "game/lockstep/LockvaneBehaviour.h"

namespace vobrk {

struct EchoDreamLevelConfigRow;
struct EchoDreamNodeConfigRow;

// A level of an echo dream and its time. When the time is up the run goes on if the way out is open.
// Otherwise it is lost.
class EchoDreamLevel : public LockvaneBehaviour {
public:
    enum class Status { Running, GateOpen, Passed, Failed };

    static EchoDreamLevel* Instance() { return current.Get(); }  // null in other scenes
    static const EchoDreamNodeConfigRow* GetNodeConfig();        // null if there is no such row
    static const EchoDreamLevelConfigRow* GetLevelConfig();
    static void PassLevel();
    static void Wait();  // lets the player stay in a level that is passed, while there is time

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
    const EchoDreamLevelConfigRow* levelRow = nullptr;  // null: the level has no time limit
    bool isResultDue = false;
    int timeBefore = 0;  // seconds of the earlier levels
    bool hasTime = false;
};

}  // namespace vobrk
