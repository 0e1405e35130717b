#include "service/TaskPlaces.h"

#include <algorithm>
#include <string_view>

#include "game/config/GameType.h"
#include "game/config/tables/Tasks.h"

namespace vobrk {

namespace {

// The chapter of a run, from the name of the rows that say what it earns (RunKind::Rewards).
struct Chapter {
    int number = 1, tier = 1;

    explicit Chapter(std::string_view rewards) {
        if (rewards.starts_with("LongMapN4_")) {
            number = 4;
        } else if (rewards.starts_with("LongMapDifficulty")) {
            number = rewards.ends_with("DP-") ? 3 : 2;
        }
        const size_t digit = rewards.find_last_of("123");
        if (number > 1 && digit != rewards.npos) tier = rewards[digit] - '0';
    }
};

}  // namespace

void DropMisplaced(C2S_Count& run, const BegunRun* begun) {
    const Chapter chapter(begun ? begun->rewards : "");
    const bool isAlone = !begun || !begun->IsTogether();
    const std::string hero = isAlone && run.characterName.size() == 1 ? run.characterName[0] : "";
    auto isThere = [&](const auto& row) {
        return (row.GameType.empty() || std::ranges::count(row.GameType, run.gameType) > 0) &&
               (row.Chapter == 0 || (run.gameType == GameType::LongMap && row.Chapter == chapter.number));
    };
    std::erase_if(run.dailyTask, [&](const C2S_DailyTask& task) {
        const auto* row = DailyTaskConfig::Instance->TryGet(task.taskId);
        return row && !isThere(*row);
    });
    std::erase_if(run.achievemenetTask, [&](const C2S_DailyTask& task) {
        const auto* row = AchievementConfig::Instance->TryGet(task.taskId);
        return row && (!isThere(*row) || (row->Tier != 0 && row->Tier != chapter.tier) ||
                       (row->IsAlone && !isAlone) || (!row->Hero.empty() && row->Hero != hero));
    });
}

}  // namespace vobrk
