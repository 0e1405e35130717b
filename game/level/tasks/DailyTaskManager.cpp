#include "game/level/tasks/DailyTaskManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Protocol16.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

DailyTaskManager::DailyTaskManager(CustomSerializeName name, Brought RoomState::*brought, MakeTask getTask)
    : name(name), getTask(getTask) {
    RoomCustomDataManager::RegisterCustomSerialize(this);
    const RoomCustomDataManager& run = *RoomCustomDataManager::Instance();
    auto saved = run.GetCustomSerialize(name);
    if (!saved.empty()) Contained("counts of tasks", [&] { DeSerialize(std::move(saved)); });
    Begin(run.*brought);  // adds tasks that are new since then, if the run goes on on another day
    for (auto& player : LockvaneManager::Players()) {
        auto own = dic.find(player->id);
        if (own == dic.end()) continue;
        for (auto& task : own->second) task->Init(player->trueIndex);
    }
}

DailyTaskManager::~DailyTaskManager() { RoomCustomDataManager::RemoveCustomSerialize(this); }

// The lists come from other players and may be wrong. So each task counts only once, and `Begin` stops at a
// length that can't be right.
BaseDailyTask* DailyTaskManager::Add(Tasks& tasks, int id) const {
    if (std::ranges::any_of(tasks, [id](auto& task) { return task->id == id; })) return nullptr;
    auto made = getTask(id);
    return made ? tasks.emplace_back(std::move(made)).get() : nullptr;
}

void DailyTaskManager::Begin(const Brought& brought) {
    for (auto& [player, list] : brought) {
        Tasks& tasks = dic[player];
        const auto size = static_cast<int64_t>(list.size());
        for (int64_t at = 0, length = 0; at + 1 < size; at += length + 1) {
            length = list[at];
            if (length < 1 || at + length >= size) break;
            const auto from = list.begin() + at + 2;
            if (auto* task = Add(tasks, list[at + 1])) task->extraDataList.assign(from, from + length - 1);
        }
    }
}

std::vector<uint8_t> DailyTaskManager::Serialize() {
    StreamBuffer bytes;
    Protocol16::SerializeInteger(bytes, static_cast<int>(dic.size()));
    for (auto& [player, tasks] : dic) {
        Protocol16::SerializeInteger(bytes, player);
        Protocol16::SerializeInteger(bytes, static_cast<int>(tasks.size()));
        for (auto& task : tasks) task->Serialize(bytes);
    }
    return bytes.ToArray();
}

void DailyTaskManager::DeSerialize(std::vector<uint8_t> saved) {
    StreamBuffer bytes(std::move(saved));
    for (int players = Protocol16::DeserializeInteger(bytes); players > 0 && bytes.Left() > 0; players--) {
        Tasks& tasks = dic[Protocol16::DeserializeInteger(bytes)];
        for (int left = Protocol16::DeserializeInteger(bytes); left > 0 && bytes.Left() > 0; left--) {
            const int id = Protocol16::DeserializeInteger(bytes);
            BaseDailyTask unknown(id, nullptr);
            BaseDailyTask* task = Add(tasks, id);
            (task ? *task : unknown).Deserialize(bytes);
        }
    }
}

std::vector<C2S_DailyTask> DailyTaskManager::GetDailyTask(int playerId) const {
    std::vector<C2S_DailyTask> counts;
    auto own = dic.find(playerId);
    if (own == dic.end()) return counts;
    for (auto& task : own->second) {
        C2S_DailyTask& count = counts.emplace_back();
        count.taskId = task->id;
        count.num = std::max(task->num, 0);
        count.extraData = task->extraDataList;
    }
    return counts;
}

void DailyTaskManager::DebugData() const {
    std::string text;
    for (auto& [player, tasks] : dic) {
        text += Text("{0}\n", player);
        for (auto& task : tasks) {
            text += Text("\t{0} {1}\n\t\tcount:{2}\n", task->id, task->num, task->extraDataList.size());
            for (int kind : task->extraDataList) text += Text("\t\t{0}\n", kind);
        }
    }
    Log::Info("{0}", text);
}

}  // namespace vobrk
