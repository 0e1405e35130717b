#pragma once
#include <vector>

#include "engine/base/Clock.h"

namespace vobrk {

// Limits how often others can make this game do something that would hold up its player if it never stopped.
class Bearable {
public:
    // Whether it may happen once more: at most `most` times within this many seconds.
    bool Bears(size_t most, double seconds) {
        const double now = Clock::Seconds();
        std::erase_if(times, [&](double time) { return time + seconds < now; });
        if (times.size() >= most) return false;
        times.push_back(now);
        return true;
    }

private:
    std::vector<double> times;
};

}  // namespace vobrk
