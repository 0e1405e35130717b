#pragma once
#include <string_view>

namespace vobrk {

struct DailyTaskConfigRow;
struct FireBookConfigRow;
struct NewHunterItemConfigRow;

// Leads the player from a task to where it can be done, as the row's CheckType says. An unknown CheckType
// leads nowhere.
namespace UIUtils {

void DailyTaskConfigGoto(const DailyTaskConfigRow& row);
void NewSevenDayTaskConfigGoto(const FireBookConfigRow& row);
void NewHunterItemConfigGoto(const NewHunterItemConfigRow& row);

// The same for the tasks of a season and of returning players, which share one list of ways. Returns whether
// the panel with the task can close.
enum class TaskList { Season, ReturnGuide, ReturnTasks };
bool GoToTask(TaskList list, int checkType);

void OpenHero(std::string_view hero, int tab = -1);  // the hero's page; -1: on the tab that it had last

}  // namespace UIUtils

}  // namespace vobrk
