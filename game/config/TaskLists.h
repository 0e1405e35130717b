#pragma once
#include <optional>
#include <string>

#include "game/config/tables/Tasks.h"

// A task may be in several lists at once. The Special columns of its row say what it gives in each.
namespace vobrk::TaskLists {

// As SpecialTaskType numbers them.
enum List { Weekly = 10, Returned = 11, SeasonDay = 201, SeasonWeek, SeasonChallenge };

// The lists whose rewards C2S_GetTaskRewardByType can claim, as it numbers them.
enum Claimed { ClaimWeekly = 1, ClaimManual, ClaimReturned, ClaimSeason };

constexpr int bounties = 1;  // the row of TaskConfig with the boxes for the tasks of the day

struct Entry {
    const DailyTaskConfigRow* row;
    List list;
    int points;  // for the week's boxes, or experience of a pass
    int type;    // this and the next two are its reward
    std::string config;
    int num;
    int repeats;  // how often it can be claimed, at least 1
};
// These return nothing if the task isn't in the list.
std::optional<Entry> In(List list, const DailyTaskConfigRow& row);
std::optional<Entry> In(List list, int task);
std::optional<Entry> InSeason(const DailyTaskConfigRow& row);
std::optional<Entry> InSeason(int task);

}  // namespace vobrk::TaskLists
