#pragma once
#include "engine/base/OrderedMap.h"
#include "game/level/tasks/BaseDailyTask.h"
#include "game/protocol/messages/TaskMessages.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

// What the players' open tasks have counted in this run. Every client counts for all players, and the counts
// go along from scene to scene. At the end each client sends only its own player's counts to the account.
class DailyTaskManager : public ICustomSerializeInGameScene {
public:
    DailyTaskManager()
        : DailyTaskManager(CustomSerializeName::DailyTaskManager, &RoomState::playerDailyTaskDic,
                           &DailyTaskUtil::GetTask) {}
    ~DailyTaskManager() override;

    std::vector<C2S_DailyTask> GetDailyTask(int playerId) const;  // by the player's number in the room
    void DebugData() const;                                       // writes all counts into the log

    CustomSerializeName customSerializeName() const override { return name; }
    std::vector<uint8_t> Serialize() override;

protected:
    using Brought = RoomState::PerPlayer<RoomState::Ints>;
    using MakeTask = std::unique_ptr<BaseDailyTask> (*)(int id);
    DailyTaskManager(CustomSerializeName name, Brought RoomState::*brought, MakeTask getTask);

private:
    using Tasks = std::vector<std::unique_ptr<BaseDailyTask>>;
    void Begin(const Brought& brought);
    void DeSerialize(std::vector<uint8_t> saved);
    BaseDailyTask* Add(Tasks& tasks, int id) const;  // null if runs don't count this task

    const CustomSerializeName name;
    const MakeTask getTask;
    OrderedMap<int, Tasks> dic;
};

class AchievementTaskManager : public DailyTaskManager {
public:
    AchievementTaskManager()
        : DailyTaskManager(CustomSerializeName::AchievemenetManager, &RoomState::playerAchievemenetTaskDic,
                           &AchievemenetTaskUtil::GetTask) {}
};

}  // namespace vobrk
