#pragma once
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "engine/base/FP.h"
#include "engine/base/PriorityQueue2.h"
#include "game/core/TimerRecording.h"

namespace vobrk {

// Where the simulation stands. Seconds are counted in ticks, never measured.
struct SimulationTime {
    FP time;
    int32_t ticks = 0;
    FP deltaTime;  // length of a tick
};

// Calls back at simulation times: on every machine in the same tick and the same order.
// What waits for a pooled object holds a LifeRef to it.
class SyncTimer {
public:
    using CallBack = std::function<void(int32_t index)>;
    using Record = std::shared_ptr<std::vector<int32_t>>;

    explicit SyncTimer(const SimulationTime& now) : now(now), due({}, 64) {}
    SyncTimer(const SyncTimer&) = delete;

    // Answers the timer's index, which is never used again.
    int32_t SetTimer(CallBack callBack, FP delayTime) {
        return SetTimer(std::move(callBack), delayTime, 1, FP());
    }

    // All firings after the first follow one tick apart, whatever the period.
    int32_t SetTimer(CallBack callBack, FP delayTime, int32_t triggerCount, FP period);

    void RemoveTimer(int32_t index);  // ignores what isn't pending

    void Update();  // once a tick, after the components' late update

    // Run once per update after the timers that are due; none clears.
    void SceneTimerAction(std::function<void()> action) { sceneAction = std::move(action); }
    void LevelTimerAction(std::function<void()> action) { levelAction = std::move(action); }

    // As long as one lives, the index of each new timer is noted in its record, and a one-firing timer that
    // has fired leaves it again. One within another has its own record, or none.
    using Recording = TimerRecording<SyncTimer>;

    // The timers that wait, by index.
    template <class Visit>
    void ForEachPending(Visit visit) const {
        for (auto& [index, timer] : timers) {
            if (timer) visit(index, timer->callTime, timer->triggerCount);
        }
    }

private:
    friend Recording;
    void BeginRecord(Record record) { records.push_back(std::move(record)); }
    void EndRecord() { records.pop_back(); }

    struct Timer {
        CallBack callBack;
        FP callTime;
        int32_t triggerCount = 1;
        Record record;
    };
    struct Place {
        int32_t index;
        std::unique_ptr<Timer> timer;  // none: it is over
    };
    struct ByIndex {
        int operator()(int32_t a, int32_t b) const { return (a > b) - (a < b); }
    };

    std::vector<Place>::iterator Find(int32_t index);
    void Enqueue(int32_t index, FP callTime);
    void Fire(int32_t index);

    const SimulationTime& now;
    // Cancelled timers stay in these two until their time comes.
    std::map<int32_t, std::vector<int32_t>> waiting;  // by the tick in which they are due
    PriorityQueue2<int32_t, ByIndex> due;
    std::vector<Place> timers;                  // by index: new ones have the highest
    std::vector<std::unique_ptr<Timer>> spare;  // hundreds are set in a tick
    int32_t nextIndex = 1;
    std::vector<Record> records;
    std::function<void()> sceneAction;
    std::function<void()> levelAction;
};

}  // namespace vobrk
