#include "game/config/TaskLists.h"

#include <algorithm>

namespace vobrk::TaskLists {

namespace {

std::optional<Entry> FirstIn(const DailyTaskConfigRow& row, List first, List last) {
    const auto found =
        std::ranges::find_if(row.SpecialTaskType, [&](int list) { return list >= first && list <= last; });
    if (found == row.SpecialTaskType.end()) return {};
    const auto place = static_cast<size_t>(found - row.SpecialTaskType.begin());
    const auto& configs = row.SpecialRewardConfig;
    return Entry{.row = &row,
                 .list = static_cast<List>(*found),
                 .points = row.SpecialActiveNum.at(place),
                 .type = row.SpecialRewardType.at(place),
                 .config = place < configs.size() ? configs[place] : "",
                 .num = row.SpecialRewardNum.at(place),
                 .repeats = std::max(1, row.SpecialRepeatNum.at(place))};
}

}  // namespace

std::optional<Entry> In(List list, const DailyTaskConfigRow& row) { return FirstIn(row, list, list); }
std::optional<Entry> In(List list, int task) {
    const auto* row = DailyTaskConfig::Instance->TryGet(task);
    return row ? In(list, *row) : std::nullopt;
}
std::optional<Entry> InSeason(const DailyTaskConfigRow& row) {
    return FirstIn(row, SeasonDay, SeasonChallenge);
}
std::optional<Entry> InSeason(int task) {
    const auto* row = DailyTaskConfig::Instance->TryGet(task);
    return row ? InSeason(*row) : std::nullopt;
}

}  // namespace vobrk::TaskLists
