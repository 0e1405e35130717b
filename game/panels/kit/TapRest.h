#pragma once
#include <algorithm>

#include "engine/base/Clock.h"

namespace vobrk {

// For a button that pays and comes up beneath a finger that taps to skip something: it hears nothing for a
// second, and for as long as the finger goes on.
class TapRest {
public:
    void Begin() { until = Clock::Seconds() + 1; }
    bool Holds() {  // asked at each tap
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
