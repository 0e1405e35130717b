#include "game/config/tables/Tasks.h"
#include "game/account/answers/Answers.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Rewards.h"
#include "game/config/FirstRanks.h"
#include "game/config/PassPacks.h"
#include "game/config/TaskLists.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/protocol/messages/PlayerReturnMessages.h"
#include "game/protocol/messages/SeasonMessages.h"
#include "game/protocol/messages/TaskMessages.h"
#include "game/protocol/messages/WeeklyActivityMessages.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk::Answers {

namespace {

void TakeTask(UserDataManager& user, const S2C_DailyTaskData& news) {
    for (auto* tasks : {&user.dailyTaskDataArray, &user.magicBoxManualData.manualTask,
                        &user.weeklyActivityData.weeklyTaskData}) {
        for (S2C_DailyTaskData& task : *tasks) {
            if (task.taskId == news.taskId) task = news;
        }
    }
    Raise(EventName::DailyTaskEvent::BaseStr);
    Mark("HuntingActivity_DailyTask", "HuntingActivity_WeeklyActivity", "HuntingActivity_MagicBoxManual");
    Send(C2S_OpenWeeklyActivityView());
    Send(C2S_MagicBoxManualView());
    if (user.playerReturnData.isPlayerReturn && user.hunterLevel >= FirstRanks::returning)
        Send(C2S_PlayerReturn());
    Send(C2S_SeasonAdventureTask());
}

int WeeklyPoints(const BaseProtocol::Ints& tasks) {
    int points = 0;
    for (int task : tasks)
        if (const auto entry = TaskLists::In(TaskLists::Weekly, task)) points += entry->points;
    return points;
}

void TakeTaskRewards(const S2C_GetTaskRewardByType& reply) {
    if (reply.rtCode != ApiMessage::Success) return WarnOf(reply.rtCode);
    UIUtils::NewOpenBox(reply.itemData);
    const size_t experience = Manual::experienceOfTask * reply.taskIdArray.size();
    if (reply.type == TaskLists::ClaimManual) {
        Mark("HuntingActivity_MagicBoxManual");
        Toast("魔盒手册经验*{0}", experience);
        Send(C2S_MagicBoxManualView());
    } else if (reply.type == TaskLists::ClaimWeekly) {
        Mark("HuntingActivity_WeeklyActivity");
        Toast("周活动经验*{0}", WeeklyPoints(reply.taskIdArray));
    }
}

void TakeBounty(UserDataManager& user, const S2C_ReceiveDailyTask& reply) {
    if (reply.rtCode != ApiMessage::Success) return WarnOf(reply.rtCode);
    user.diamond = reply.diamond;
    user.newYearMoney = reply.newYearMoney;
    user.totalactive = reply.ActiveValue;
    user.totalDailyTaskFinishNum++;
    for (S2C_DailyTaskData& task : user.dailyTaskDataArray) {
        if (task.taskId == reply.taskId) task.isReceive = true;
    }
    if (const auto* row = FindRow<DailyTaskConfig>(reply.taskId)) {
        Toast(row->RewardType != 0 ? "新春货币获得" : "钻石获得", row->RewardNum);
        UINotificationUtil::ShowToast(Utils::GetTranslationSafely("活跃值获得") +
                                      std::to_string(row->RewardActivevalue));
    }
    LogManager::LogEventToServer(30001, {"0", std::to_string(reply.taskId)});
    Mark("LobbyUI_PlayerLevel", "HuntingActivity_DailyTask");
    Raise(EventName::RedImageEvent::NewHunter);
}

void HearTasks() {
    OnAny<S2C_DailyTaskData>([](auto& user, auto& news) { TakeTask(user, news); });
    OnAny<S2C_GetTaskRewardByType>([](auto&, auto& reply) { TakeTaskRewards(reply); });
    OnSuccess<S2C_OpenTaskView>([](auto& user, auto& reply) {
        user.taskboxstate = reply.activeBoxState;
        user.totalactive = reply.activeValue;
        Mark("HuntingActivity_DailyTask");
    });
    OnAny<S2C_ReceiveDailyTask>([](auto& user, auto& reply) { TakeBounty(user, reply); });
}

const Hearer registered(&HearTasks);

}  // namespace

}  // namespace vobrk::Answers
