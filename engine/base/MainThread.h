#pragma once
#include <functional>

namespace vobrk {

// How other threads reach everything that only the main thread may touch.
class MainThread {
public:
    static void Post(std::function<void()> action);

    // Runs what is queued, in order, including what is posted meanwhile. An action
    // that throws ends this round; the rest runs in the next one.
    static void Drain();

    // The main thread is the one that called this last; before any call, the first one that asks.
    static void ClaimForThisThread();
    static bool IsMain();
};

}  // namespace vobrk
