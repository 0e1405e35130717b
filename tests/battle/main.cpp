// Runs the scripted battle and prints its hash every 400 ticks. The same numbers must
// come out of every build: tools/golden compares them.
//     battle [--ticks N] [--workers N]   hashes
//     battle --lines N                   every number of the 400 ticks up to tick N
//     battle --costs                     what a big battle costs, and each part of it
#include <cstdio>
#include <cstring>

#include "engine/base/Clock.h"
#include "engine/base/Jobs.h"
#include "engine/base/Log.h"
#include "engine/world/World.h"
#include "tests/battle/Battle.h"

using namespace vobrk;

namespace {

constexpr int Interval = 400;

int Number(int argc, char** argv, const char* name, int otherwise) {
    for (int i = 1; i + 1 < argc; i++) {
        if (!std::strcmp(argv[i], name)) return std::atoi(argv[i + 1]);
    }
    return otherwise;
}

void Start() {
    ReplayRecord::replayMode = ReplayMode::LOAD_REPLAY;
    MyLockvaneManager::IsLoadSingleRecord = true;
    World::Frame(0);
    MyLockvaneManager::ForceStart();
}

void PrintHashes(int ticks, int lines) {
    Battle battle(40);
    Start();
    battle.onTick = [&](int32_t tick) {
        battle.state.keepsLines = tick > lines - Interval && tick <= lines;
        battle.WriteDown();
        std::fputs(battle.state.TakeLines().c_str(), stdout);
        if (!lines && tick % Interval == 0) {
            std::printf("%d %016llx\n", tick, static_cast<unsigned long long>(battle.state.Hash()));
        }
    };
    battle.RunTo(lines ? lines : ticks);
}

void PrintCosts(int soldiers) {
    constexpr int warmUp = 200, ticks = 4000;
    Battle battle(soldiers);
    Start();
    battle.RunTo(warmUp);
    battle.casts = battle.paths = 0;
    MyDefaultLockstep::Costs costs;
    MyDefaultLockstep::costs = &costs;
    const double before = Clock::Seconds();
    battle.RunTo(warmUp + ticks);
    const double all = Clock::Seconds() - before;
    MyDefaultLockstep::costs = nullptr;

    auto print = [&](const char* what, double seconds) {
        std::printf("%-28s %.3f ms\n", what, seconds * 1000 / ticks);
    };
    std::printf("%d soldiers, %.0f casts and %.1f path requests a tick\n", soldiers,
                double(battle.casts) / ticks, double(battle.paths) / ticks);
    print("a tick", all);
    print("  behaviour trees", battle.treeSeconds);
    print("  other components, timers", costs.play - battle.treeSeconds);
    print("  casts", costs.casts);
    print("  paths", costs.paths);
    print("  bodies", costs.bodies);
    print("  answers and their callbacks", costs.answers);
    battle.WriteDown();
    std::printf("hash %016llx\n", static_cast<unsigned long long>(battle.state.Hash()));
}

}  // namespace

int main(int argc, char** argv) {
    Log::SetPrinted(Log::Level::Warning);
    Jobs::SetWorkers(Number(argc, argv, "--workers", 0));
    if (argc > 1 && !std::strcmp(argv[1], "--costs")) {
        PrintCosts(200);
    } else {
        PrintHashes(Number(argc, argv, "--ticks", 6000), Number(argc, argv, "--lines", 0));
    }
    Jobs::SetWorkers(0);
}
