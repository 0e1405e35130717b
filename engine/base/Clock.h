#pragma once
#include <chrono>
#include <cstdint>

namespace vobrk {

// Real time. What the simulation needs of time comes from its ticks, never from here.
class Clock {
public:
    // Seconds since the process started; never jumps.
    static double Seconds() {
        static const auto start = std::chrono::steady_clock::now();
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }
    static int64_t Milliseconds() { return static_cast<int64_t>(Seconds() * 1000); }
    static int64_t UnixMilliseconds() {
        auto now = std::chrono::system_clock::now().time_since_epoch();
        return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
    }
};

}  // namespace vobrk
