#pragma once

namespace vobrk {

struct DailyTaskConfigRow;
struct FireBookConfigRow;
struct NewHunterItemConfigRow;

// Leads the player from a task to where it can be done, as the row's CheckType says. Unknown ones lead
// nowhere.
namespace UIUtils {

void DailyTaskConfigGoto(const DailyTaskConfigRow& row);
void NewSevenDayTaskConfigGoto(const FireBookConfigRow& row);
void NewHunterItemConfigGoto(const NewHunterItemConfigRow& row);

}  // namespace UIUtils

}  // namespace vobrk
