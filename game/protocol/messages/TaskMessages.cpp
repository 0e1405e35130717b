#include "game/protocol/messages/TaskMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_FinishMission, S2C_FinishMission, C2S_DailyTask, S2C_DailyTaskData,
                              C2S_ReceiveDailyTask, S2C_ReceiveDailyTask, S2C_AchievementData,
                              C2S_WearAchievement, S2C_WearAchievement, C2S_OpenAchievementTreasure,
                              S2C_OpenAchievementTreasure, C2S_PlayDollMachine, S2C_PlayDollMachine,
                              C2S_OpenActiveBox, S2C_OpenActiveBox, C2S_OpenTaskView, S2C_OpenTaskView,
                              C2S_GetTaskRewardByType, S2C_GetTaskRewardByType>
    registered;

}  // namespace vobrk
