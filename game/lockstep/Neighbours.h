#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Kept.h"

namespace vobrk {

struct SyncedData;

// What the lockstep needs from the modules that build on it. Each module fills in its part. If a part is
// missing, the lockstep does without it.

// The state that the players of a room share, and the scene manager's view of it.
class ILockstepRoom {
public:
    enum class Connection { Playing, KickedOut, Computer };

    virtual ~ILockstepRoom() = default;

    virtual bool IsComplete() const = 0;  // knows the role of every player who is here
    virtual int32_t RandomSeed() const = 0;
    virtual int64_t StartTime() const = 0;                // by the server's clock, in milliseconds
    virtual std::string SyncedDataSceneName() const = 0;  // empty: the scene's own name
    virtual Connection GetPlayerConnection(int playerId) const = 0;
    virtual std::string GetPlayerName(int playerId) const = 0;  // empty: nobody

    // For a replay.
    virtual std::vector<std::pair<uint8_t, std::string>> RecordedPlayers() const = 0;
    virtual std::vector<SyncedData> TakeRecordedData() = 0;
    virtual int RecordLocalPlayerSelect() const = 0;  // from whose side the viewer watches
};

class IServerClock {
public:
    virtual ~IServerClock() = default;
    virtual void CheckServerTime() = 0;              // asks the server for the time
    virtual bool isCheckServerTimeOnce() const = 0;  // it has answered
    virtual int64_t curServerTime() const = 0;       // milliseconds; 0 before the first answer
};

// Shows what the local player does before its tick is played.
class IPrediction {
public:
    virtual ~IPrediction() = default;
    virtual void Update(int32_t tick) = 0;
    virtual void ForceSetTick(int32_t tick) = 0;
};

class ITickRecorder {
public:
    virtual ~ITickRecorder() = default;
    virtual void SetSyncedData(const std::vector<const SyncedData*>& records, int32_t tick) = 0;
};

struct Neighbours {
    ILockstepRoom* room = nullptr;
    std::function<std::unique_ptr<IServerClock>()> makeServerClock;  // for each online scene
    IPrediction* prediction = nullptr;
    ITickRecorder* runSave = nullptr;  // of a single-player run
    ITickRecorder* replay = nullptr;
    std::function<void()> updateInputDevice;     // once a frame
    std::function<void(int32_t tick)> onCheck;   // the clients compare their present worlds
    std::function<void()> continueReplayRecord;  // the game had begun before this client came
};

inline Kept<Neighbours> neighbours{Lifetime::Process};

}  // namespace vobrk
