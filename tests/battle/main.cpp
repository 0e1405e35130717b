// Plays through the game's rooms and prints a hash every 400 ticks. The same numbers must come out of every
// build: tools/golden compares them.
//     battle [--workers N]               hashes
//     battle --lines N                   every number of the 400 ticks up to tick N
//     battle --costs                     what a big battle costs, and each part of it
#include <cstdio>
#include <cstring>

#include "engine/base/Clock.h"
#include "engine/base/Jobs.h"
#include "engine/base/Log.h"
#include "game/lockstep/MyLockvaneManager.h"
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
}

void PrintHashes(int lines) {
    Start();
    Battle battle("Pond", 4);
    battle.PlayAutomatically();
    auto print = [&] {
        std::printf("%d %016llx\n", battle.ticks, static_cast<unsigned long long>(battle.state.Hash()));
    };
    battle.onTick = [&] {
        battle.WriteDown();
        std::fputs(battle.state.TakeLines().c_str(), stdout);
        battle.state.keepsLines = battle.ticks >= lines - Interval && battle.ticks < lines;
        if (!lines && battle.ticks % Interval == 0) print();
    };
    while (!battle.IsOver() && (!lines || battle.ticks < lines)) battle.NextTick();
    if (!lines) print();
}

void PrintCosts() {
    constexpr int warmUp = 400, ticks = 4000, foes = 40;
    Start();
    Battle battle("Siege", 4);
    battle.PlayAutomatically();
    battle.Besiege(foes);
    while (battle.ticks < warmUp) battle.NextTick();
    MyDefaultLockstep::Costs costs;
    MyDefaultLockstep::costs = &costs;
    const double before = Clock::Seconds();
    while (battle.ticks < warmUp + ticks) battle.NextTick();
    const double all = Clock::Seconds() - before;
    MyDefaultLockstep::costs = nullptr;

    auto print = [&](const char* what, double seconds) {
        std::printf("%-28s %.3f ms\n", what, seconds * 1000 / ticks);
    };
    std::printf("%d foes more every 10 seconds\n", foes);
    print("a tick", all);
    print("  components, timers", costs.play);
    print("  casts", costs.casts);
    print("  paths", costs.paths);
    print("  bodies", costs.bodies);
    print("  answers and their callbacks", costs.answers);
    battle.onTick = [&] { battle.WriteDown(); };
    battle.NextTick();
    std::printf("hash %016llx\n", static_cast<unsigned long long>(battle.state.Hash()));
}

}  // namespace

int main(int argc, char** argv) {
    Log::SetPrinted(Log::Level::Warning);
    Jobs::SetWorkers(Number(argc, argv, "--workers", 0));
    if (argc > 1 && !std::strcmp(argv[1], "--costs")) {
        PrintCosts();
    } else {
        PrintHashes(Number(argc, argv, "--lines", 0));
    }
    Jobs::SetWorkers(0);
}
