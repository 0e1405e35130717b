#include "service/kit/Tasks.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <set>

#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "game/protocol/messages/TaskMessages.h"

namespace vobrk::Tasks {

namespace {

const KeptTable kept(
    "CREATE TABLE IF NOT EXISTS tasks(uid TEXT, list TEXT, task INTEGER, needed INTEGER, num INTEGER,"
    " isTaken INTEGER, kinds TEXT, ends INTEGER, PRIMARY KEY(uid, list, task))");

constexpr size_t mostKinds = 100;  // of those that a client counts
// A list that ends later than this, but not never, was handed out before the clock was set back.
constexpr int64_t longestPeriod = int64_t{8} * 86'400'000;

const TaskHearer runs([](Service& service, const std::string& uid, const C2S_Count& run) {
    for (auto handOut : Due::All()) handOut(service, uid);
    for (auto& row :
         service.database.Run("SELECT list, task FROM tasks WHERE uid = ? AND ends > ? AND task >= ?",
                              {uid, service.Now(), firstOfRuns})) {
        const std::string list = row.Text(0);
        const auto task = static_cast<int>(row.Number(1));
        const auto& counted = list == achievements ? run.achievemenetTask : run.dailyTask;
        const auto done = std::ranges::find(counted, task, &C2S_DailyTask::taskId);
        if (done != counted.end()) Count(service, uid, list, task, done->num, done->extraData);
    }
});

}  // namespace

std::vector<Task> Of(Service& service, const std::string& uid, const std::string& list) {
    std::vector<Task> tasks;
    for (auto& row :
         service.database.Run("SELECT task, needed, num, isTaken, kinds FROM tasks"
                              " WHERE uid = ? AND list = ? AND ends > ?"
                              " AND (ends < ? OR ends = ?) ORDER BY rowid",
                              {uid, list, service.Now(), service.Now() + longestPeriod, INT64_MAX}))
        tasks.push_back({static_cast<int>(row.Number(0)), static_cast<int>(row.Number(1)),
                         static_cast<int>(row.Number(2)), row.Number(3) != 0,
                         nlohmann::json::parse(row.Text(4)).get<std::vector<int>>()});
    return tasks;
}

S2C_DailyTaskData DataOf(const Task& task) {
    S2C_DailyTaskData data;
    data.taskId = task.id;
    data.num = task.num;
    data.isFinish = task.num >= task.needed;
    data.isReceive = task.isTaken;
    return data;
}

std::vector<S2C_DailyTaskData> DataOf(const std::vector<Task>& tasks) {
    std::vector<S2C_DailyTaskData> all;
    for (const Task& task : tasks) all.push_back(DataOf(task));
    return all;
}

void HandOut(Service& service, const std::string& uid, const std::string& list,
             const std::vector<Task>& tasks, Periods::Period period) {
    const int64_t now = service.Now();
    const int64_t ends = Periods::EndOf(period, now);
    service.database.Run("DELETE FROM tasks WHERE uid = ? AND list = ? AND (ends <= ? OR ends > ?)",
                         {uid, list, now, ends});
    for (const Task& task : tasks)
        service.database.Run("INSERT OR IGNORE INTO tasks VALUES(?, ?, ?, ?, 0, 0, '[]', ?)",
                             {uid, list, task.id, task.needed, ends});
}

void SetNeeded(Service& service, const std::string& uid, const std::string& list, int task, int needed) {
    service.database.Run(
        "UPDATE tasks SET num = CASE WHEN num >= needed THEN ?1 ELSE min(num, ?1) END, needed = ?1"
        " WHERE uid = ?2 AND list = ?3 AND task = ?4",
        {needed, uid, list, task});
}

void Count(Service& service, const std::string& uid, const std::string& list, int task, int num,
           const std::vector<int>& kinds) {
    auto found =
        service.database.Run("SELECT kinds FROM tasks WHERE uid = ? AND list = ? AND task = ? AND ends > ?",
                             {uid, list, task, service.Now()});
    if (found.empty()) return;
    auto all = nlohmann::json::parse(found[0].Text(0)).get<std::set<int>>();
    for (int kind : kinds) {
        if (all.size() < mostKinds) all.insert(kind);
    }
    service.database.Run(
        "UPDATE tasks SET num = min(num + ?, needed), kinds = ? WHERE uid = ? AND list = ? AND task = ?",
        {std::max(num, 0), nlohmann::json(all).dump(), uid, list, task});
}

void Take(Service& service, const std::string& uid, const std::string& list, int task) {
    const std::vector<Task> tasks = Of(service, uid, list);
    auto found = std::ranges::find(tasks, task, &Task::id);
    if (found == tasks.end() || found->num < found->needed) throw Refused{ApiMessage::NotDone};
    if (found->isTaken) throw Refused{ApiMessage::Taken};
    service.database.Run("UPDATE tasks SET isTaken = 1 WHERE uid = ? AND list = ? AND task = ?",
                         {uid, list, task});
}

void Remove(Service& service, const std::string& uid, const std::string& list) {
    service.database.Run("DELETE FROM tasks WHERE uid = ? AND list = ?", {uid, list});
}

Over TakeOver(Service& service, const std::string& uid, const std::string& list) {
    Over over;
    for (auto& row : service.database.Run("SELECT task, needed, num, isTaken, ends FROM tasks"
                                          " WHERE uid = ? AND list = ? AND ends <= ? ORDER BY rowid",
                                          {uid, list, service.Now()})) {
        auto number = [&](int place) { return static_cast<int>(row.Number(place)); };
        const Task task{number(0), number(1), number(2), number(3) != 0};
        if (task.num >= task.needed && !task.isTaken) over.done.push_back(task.id);
        over.all.push_back(task);
        over.time = row.Number(4) - 1;
    }
    service.database.Run("DELETE FROM tasks WHERE uid = ? AND list = ? AND ends <= ?",
                         {uid, list, service.Now()});
    return over;
}

}  // namespace vobrk::Tasks
