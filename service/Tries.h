#pragma once
#include <cstdint>
#include <map>

namespace vobrk {

// Counts how often each machine has tried something in a span of time. The next span begins for all machines
// at once. A whole school may share one address.
class Tries {
public:
    explicit Tries(int64_t milliseconds) : span(milliseconds) {}

    int& Of(uint32_t machine, int64_t now);
    void TakeBack(uint32_t machine, int64_t when);  // the try that was made then

private:
    int64_t span, current = 0;
    std::map<uint32_t, int> byMachine;
};

}  // namespace vobrk
