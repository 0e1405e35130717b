#include "engine/base/Clock.h"

#include <atomic>
#include <chrono>
#include <cmath>

namespace vobrk {

namespace {

// In microseconds since the lead began: sums of fractions would lose a millisecond now and then.
constexpr int64_t nobodyLeads = -1;
std::atomic<int64_t> led = nobodyLeads;
std::atomic<int64_t> ledFrom;  // what the calendar showed then

}  // namespace

double Clock::Seconds() {
    static const auto start = std::chrono::steady_clock::now();
    if (const int64_t now = led; now != nobodyLeads) return static_cast<double>(now) / 1e6;
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

int64_t Clock::Milliseconds() {
    const int64_t now = led;
    return now != nobodyLeads ? now / 1000 : static_cast<int64_t>(Seconds() * 1000);
}

int64_t Clock::UnixMilliseconds() {
    if (const int64_t now = led; now != nobodyLeads) return ledFrom + now / 1000;
    auto now = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
}

Clock::Lead::Lead(int64_t unixMilliseconds) {
    ledFrom = unixMilliseconds;
    led = 0;
}

Clock::Lead::~Lead() { led = nobodyLeads; }

void Clock::Advance(double seconds) {
    if (led != nobodyLeads) led += std::llround(seconds * 1e6);
}

}  // namespace vobrk
