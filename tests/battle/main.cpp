// Plays through the game's rooms and prints a hash every 400 ticks. The same numbers must come out of every
// build: tools/golden compares them.
//     battle [--workers N]               hashes
//     battle --lines N                   every number of the 400 ticks up to tick N
//     battle --costs [TICKS]             what a big battle costs, and each part of it
#include <cstdio>
#include <cstring>

#include "engine/base/Clock.h"
#include "engine/base/Jobs.h"
#include "engine/base/Log.h"
#include "engine/world/World.h"
#include "game/abilities/bullets/BaseBullet.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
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
    Battle::LoadGame();
}

void PrintHashes(int lines) {
    Start();
    Battle battle("Pond", 4);
    battle.PlayAutomatically(2);
    battle.PlayByHand();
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

// What a big battle costs. Its parts are those of the main thread: with jobs inline, all of them.
void PrintCosts(int ticks) {
    constexpr int warmUp = 400;
    Start();
    Battle battle("Siege", 4);
    battle.PlayAutomatically(4);
    battle.Besiege(60, 10);
    while (battle.ticks < warmUp) battle.NextTick();
    MyDefaultLockstep::Costs costs;
    MyDefaultLockstep::costs = &costs;
    double all = 0, worst = 0;
    size_t bullets = 0, alive = 0;
    while (battle.ticks < warmUp + ticks) {
        const double before = Clock::Seconds();
        battle.NextTick();
        const double passed = Clock::Seconds() - before;
        all += passed;
        worst = std::max(worst, passed);
        if (battle.ticks % 100 != 0) continue;
        bullets += World::FindComponents<BaseBullet>().size();
        for (auto& [index, holder] : PropertyManager::Instance()->propertyDic) alive += !holder->isDead();
    }
    MyDefaultLockstep::costs = nullptr;

    auto print = [&](const char* what, double seconds) {
        std::printf("%-28s %.3f ms\n", what, seconds * 1000 / ticks);
    };
    std::printf("%zu entities and %zu bullets\n", alive * 100 / ticks, bullets * 100 / ticks);
    print("a tick", all);
    print("  components, timers", costs.play);
    print("  casts", costs.casts);
    print("  paths", costs.paths);
    print("  bodies", costs.bodies);
    print("  answers and their callbacks", costs.answers);
    print("the longest tick", worst * ticks);
    battle.onTick = [&] { battle.WriteDown(); };
    battle.NextTick();
    std::printf("hash %016llx\n", static_cast<unsigned long long>(battle.state.Hash()));
}

}  // namespace

int main(int argc, char** argv) {
    Log::SetPrinted(Log::Level::Warning);
    Jobs::SetWorkers(Number(argc, argv, "--workers", 0));
    if (argc > 1 && !std::strcmp(argv[1], "--costs")) {
        PrintCosts(Number(argc, argv, "--costs", 4000));
    } else {
        PrintHashes(Number(argc, argv, "--lines", 0));
    }
    Jobs::SetWorkers(0);
}
