#pragma once
#include "engine/base/OrderedMap.h"
#include "game/level/tasks/BaseDailyTask.h"
#include "game/protocol/messages/TaskMessages.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

// What each player's open tasks have counted in this run. Goes along with the run from scene to scene, on
// every client for all players; each sends its own to the account at the end.
class DailyTaskManager : public ICustomSerializeInGameScene {
public:
    DailyTaskManager()
        : DailyTaskManager(CustomSerializeName::DailyTaskManager, &RoomState::playerDailyTaskDic,
                           &DailyTaskUtil::GetTask) {}
    ~DailyTaskManager() override;

    std::vector<C2S_DailyTask> GetDailyTask(int playerId) const;  // by the player's number in the room
    void DebugData() const;                                       // all counts, into the log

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
    BaseDailyTask* Add(Tasks& tasks, int id) const;  // none when runs don't count it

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
