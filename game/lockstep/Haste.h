#pragma once
#include <algorithm>
#include <cstdint>
#include <utility>

namespace vobrk {

// By how many milliseconds ticks are played sooner than the sync window says: so much that the slowest one
// of the last minute or two would still have come in time. Over a short line a press then acts soon. Over a
// bad one this is below 0, and the game doesn't stop for a late tick.
class Haste {
public:
    int32_t Now() const { return now; }

    // In each frame: the first tick that isn't here yet, and how long ago the service has made it.
    void OnMissing(int32_t tick, int64_t age) {
        const bool hasCome = tick > missing;  // since the last frame
        if (hasCome && missingFor < longest) slowest = std::max(slowest, static_cast<int32_t>(missingFor));
        missing = tick;
        missingFor = age;
    }

    // With each tick that is played; without haste it is `window` old by then.
    void OnTick(int32_t window) {
        if (++ticks % memory == 0) slowestBefore = std::exchange(slowest, 0);
        const int32_t spare = window - std::max(slowest, slowestBefore) - reserve;
        now += std::clamp(spare - now, -step, step);
    }

private:
    static constexpr int memory = 1200;  // ticks, and up to as many before
    static constexpr int longest = 200;  // more is no slow line, but none for a moment, or another scene
    static constexpr int reserve = 20;
    static constexpr int step = 5;  // a tick that takes 45 or 55 ms looks like any other

    int32_t now = 0;
    int32_t missing = 0;
    int64_t missingFor = 0;
    int32_t slowest = 0, slowestBefore = 0;
    int ticks = 0;
};

}  // namespace vobrk
