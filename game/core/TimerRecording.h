#pragma once
#include <cstdint>
#include <memory>
#include <vector>

namespace vobrk {

// New timers are noted in a list as long as this lives, however its block is left:
//     SyncTimer::Recording recording(timer, ids);
template <class Timers>
class TimerRecording {
public:
    TimerRecording(Timers& timers, std::shared_ptr<std::vector<int32_t>> record) : timers(timers) {
        timers.BeginRecord(std::move(record));
    }
    ~TimerRecording() { timers.EndRecord(); }
    TimerRecording(const TimerRecording&) = delete;

private:
    Timers& timers;
};

}  // namespace vobrk
