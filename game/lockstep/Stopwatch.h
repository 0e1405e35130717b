#pragma once
#include "engine/base/Routine.h"
#include "engine/world/World.h"

namespace vobrk {

// Real time that can be stopped. What a frame was held up for doesn't count.
class Stopwatch {
public:
    void Start() {
        if (!isRunning) startedAt = Now();
        isRunning = true;
    }
    void Stop() {
        collected = Seconds();
        isRunning = false;
    }
    void Restart() {
        collected = 0;
        startedAt = Now();
        isRunning = true;
    }
    bool IsRunning() const { return isRunning; }
    double Seconds() const { return collected + (isRunning ? Now() - startedAt : 0); }
    int64_t Milliseconds() const { return static_cast<int64_t>(Seconds() * 1000); }

private:
    static double Now() { return World::Time().steadyTime; }

    double collected = 0;
    double startedAt = 0;
    bool isRunning = false;
};

}  // namespace vobrk
