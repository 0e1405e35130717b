// Plays some of the game's rooms, and others that contain everything else, and prints a hash every 400 ticks.
// Every build must print the same numbers: tools/golden compares them.
//     battle [--workers N]               hashes
//     battle --lines N                   every number of the 400 ticks up to tick N
//     battle --tasks 1                   the same while everybody counts for all tasks: they change nothing
#include <cstdio>
#include <cstring>

#include "engine/base/Jobs.h"
#include "engine/base/Log.h"
#include "game/level/tasks/BaseDailyTask.h"
#include "game/run/RoomCustomDataManager.h"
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

template <class Tasks>
void BringAll(RoomState::PerPlayer<RoomState::Ints>& lists) {
    for (int id = 1; id <= 4; id++) {
        for (auto& [task, rule] : Tasks::All()) lists[id].insert(lists[id].end(), {1, task});
    }
}

void PrintHashes(int lines, bool withTasks) {
    Battle::HoldClock();
    Battle::LoadGame();
    Battle battle(Battle::Tour, 4);
    if (withTasks) {
        BringAll<DailyTaskUtil>(RoomCustomDataManager::Instance()->playerDailyTaskDic);
        BringAll<AchievemenetTaskUtil>(RoomCustomDataManager::Instance()->playerAchievemenetTaskDic);
    }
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

}  // namespace

int main(int argc, char** argv) {
    Log::SetPrinted(Log::Level::Warning);
    Jobs::SetWorkers(Number(argc, argv, "--workers", 0));
    PrintHashes(Number(argc, argv, "--lines", 0), Number(argc, argv, "--tasks", 0));
    Jobs::SetWorkers(0);
}
