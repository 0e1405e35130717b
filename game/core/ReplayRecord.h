#pragma once
#include <cstdint>
#include <string>

namespace vobrk {

enum class ReplayMode {
    NO_REPLAY,
    RECORD_REPLAY,
    LOAD_REPLAY,    // a recorded game is played back
    SINGLE_PLAYER,  // the game saves the run's inputs itself
};

// How this process runs its next lockstep: set by the scene managers before it starts, read all over the
// game. It lasts through all scenes of a run, so nothing resets it except ClearRecordFlag. Code that ends the
// run, gives up its record or leaves the account calls that.
class ReplayRecord {
public:
    static inline ReplayMode replayMode = ReplayMode::NO_REPLAY;
    static inline bool IsSaveRecord = false;
    // Numbers print raw, notices name their sender's device.
    static bool& IsDeepLoadRecord;
    static inline bool IsSlowSpeedToDeepLoadRecord = false;
    static inline std::string ReplayPath;
    static inline std::string curRecordFileName;
    static inline int32_t ReplayLevel = 0;
    static inline int32_t DeepStateStartTick = 0;
    static inline int32_t RandomSeed = 0;
    static inline int32_t GameType = 0;
    static inline int32_t Difficulty = 0;

    // Nobody else takes part: no room is needed for the run.
    static bool IsAlone() { return replayMode == ReplayMode::SINGLE_PLAYER; }

    // What describes the run stays.
    static void ClearRecordFlag() {
        ReplayPath.clear();
        IsSaveRecord = false;
        replayMode = ReplayMode::NO_REPLAY;
        IsDeepLoadRecord = false;
        IsSlowSpeedToDeepLoadRecord = false;
        DeepStateStartTick = 0;
    }
};

}  // namespace vobrk
