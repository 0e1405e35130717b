#pragma once
#include <algorithm>

#include "engine/base/Clock.h"

namespace vobrk {

// For a button that pays and appears where the player is tapping to skip something. It ignores taps for a
// second, and for longer if the player goes on tapping.
class TapRest {
public:
    void Begin() { until = Clock::Seconds() + 1; }
    bool Holds() {  // to be asked at each tap
        constexpr double pause = 0.5;
        const double now = Clock::Seconds();
        if (now >= until) return false;
        until = std::max(until, now + pause);
        return true;
    }

private:
    double until = 0;
};

}  // namespace vobrk
