#include "game/protocol/messages/TaskMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_FinishMission)
MESSAGE_BODY(S2C_FinishMission)
MESSAGE_BODY(C2S_DailyTask)
MESSAGE_BODY(S2C_DailyTaskData)
MESSAGE_BODY(C2S_ReceiveDailyTask)
MESSAGE_BODY(S2C_ReceiveDailyTask)
MESSAGE_BODY(S2C_AchievementData)
MESSAGE_BODY(C2S_WearAchievement)
MESSAGE_BODY(S2C_WearAchievement)
MESSAGE_BODY(C2S_OpenAchievementTreasure)
MESSAGE_BODY(S2C_OpenAchievementTreasure)
MESSAGE_BODY(C2S_PlayDollMachine)
MESSAGE_BODY(S2C_PlayDollMachine)
MESSAGE_BODY(C2S_OpenActiveBox)
MESSAGE_BODY(S2C_OpenActiveBox)
MESSAGE_BODY(C2S_OpenTaskView)
MESSAGE_BODY(S2C_OpenTaskView)
MESSAGE_BODY(C2S_GetTaskRewardByType)
MESSAGE_BODY(S2C_GetTaskRewardByType)

}  // namespace vobrk
