#include "game/core/Conversions.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/base/Clock.h"
#include "engine/base/Kept.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/Protocol16.h"

namespace vobrk::Utils {

namespace {

struct StopWatches {
    std::map<int, int64_t> started;
    int next = 0;
};
Kept<StopWatches> stopWatches{Lifetime::Process};

}  // namespace

int CalculateProgess(float passTime, float totalTime, int count) {
    if (totalTime <= 0) return count - 1;
    return std::min(static_cast<int>(std::floor(passTime / (totalTime / static_cast<float>(count)))),
                    count - 1);
}

int StartStopWatch() {
    stopWatches->started[stopWatches->next] = Clock::Milliseconds();
    return stopWatches->next++;
}

void StopStopWatch(int index) {
    Log::Info("{0}", Clock::Milliseconds() - stopWatches->started.at(index));
    stopWatches->started.erase(index);
}

void AutoExecuteInMainThread(std::function<void()> action) {
    MainThread::IsMain() ? action() : MainThread::Post(std::move(action));
}

void SmallestAndActiveID(const std::function<void()>& action) { action(); }

FP DeserializeFP(StreamBuffer& buffer) { return FP::FromRaw(Protocol16::DeserializeLong(buffer)); }

LvVector2 DeserializeLvVector2(StreamBuffer& buffer) {
    FP x = DeserializeFP(buffer);
    return {x, DeserializeFP(buffer)};
}

}  // namespace vobrk::Utils
