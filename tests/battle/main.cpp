// Runs the scripted battle and prints its hash every 400 ticks. The same numbers must
// come out of every build: see tools/golden.
#include <chrono>
#include <cstdio>
#include <cstring>

#include "engine/base/Jobs.h"
#include "engine/base/Log.h"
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

}  // namespace

// --ticks N, --soldiers N, --workers N; --lines N prints every number of the 400 ticks up to tick N.
int main(int argc, char** argv) {
    Log::SetPrinted(Log::Level::Warning);
    const int ticks = Number(argc, argv, "--ticks", 6000);
    const int lines = Number(argc, argv, "--lines", 0);
    Battle::Plan plan;
    plan.soldiers = Number(argc, argv, "--soldiers", plan.soldiers);
    Jobs::SetWorkers(Number(argc, argv, "--workers", 0));
    ReplayRecord::replayMode = ReplayMode::LOAD_REPLAY;
    MyLockvaneManager::IsLoadSingleRecord = true;

    Battle battle(plan);
    World::Frame(0);
    MyLockvaneManager::ForceStart();
    for (int tick = Interval; tick <= (lines ? lines : ticks); tick += Interval) {
        if (tick == lines) {
            battle.state.keepsLines = true;
            for (int each = tick - Interval + 1; each <= tick; each++) {
                battle.RunTo(each);
                battle.WriteDown();
                std::fputs(battle.state.TakeLines().c_str(), stdout);
            }
            break;
        }
        battle.RunTo(tick);
        battle.WriteDown();
        std::printf("%d %016llx\n", tick, static_cast<unsigned long long>(battle.state.Hash()));
    }
    Jobs::SetWorkers(0);
}
