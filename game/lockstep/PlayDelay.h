#pragma once
#include <algorithm>
#include <cstdint>

namespace vobrk {

// How long after the service has made a tick it is played. That is as long as the slower ticks need to
// arrive. So with a fast connection a press takes effect soon, and with a bad one the game doesn't stop for
// each late tick.
class PlayDelay {
public:
    int64_t Now() const { return now / 1000; }  // ms

    // Call this in each frame, with the first tick that hasn't arrived yet, and how long ago the service made
    // it.
    void OnMissing(int32_t tick, int64_t age) {
        const bool hasCome = tick > missing;  // it has arrived since the last frame
        if (hasCome && missingFor < longest) {
            const int64_t more = missingFor * 1000 - late;
            late += more > 0 ? std::min(more, mostAtOnce) : more / memory;
            now += std::clamp(late + reserve - now, -step, step);
        }
        missing = tick;
        missingFor = age;
    }

private:
    static constexpr int64_t longest = 1000;       // ms; after longer breaks, the game catches up instead
    static constexpr int64_t memory = 800;         // ticks
    static constexpr int64_t mostAtOnce = 30'000;  // or one break would delay all later ticks
    static constexpr int64_t reserve = 30'000;
    static constexpr int64_t step = 5'000;  // small enough that nobody notices ticks of 45 or 55 ms

    int64_t late = 50'000, now = late + reserve;  // in microseconds, since it gets smaller very slowly
    int32_t missing = 0;
    int64_t missingFor = 0;
};

}  // namespace vobrk
