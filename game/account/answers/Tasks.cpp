#include "game/account/answers/Answers.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/protocol/messages/PlayerReturnMessages.h"
#include "game/protocol/messages/SeasonMessages.h"
#include "game/protocol/messages/TaskMessages.h"
#include "game/protocol/messages/WeeklyActivityMessages.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk::Answers {

namespace {

// Changes wait here until the bounty board has shown them. The last one of a task is how it is now.
void TakeTask(UserDataManager& user, const S2C_DailyTaskData& news) {
    constexpr int firstRankOfReturned = 8;
    user.dailyTaskArray.push_back(news);
    for (auto* tasks : {&user.dailyTaskDataArray, &user.magicBoxManualData.manualTask,
                        &user.weeklyActivityData.weeklyTaskData}) {
        for (S2C_DailyTaskData& task : *tasks) {
            if (task.taskId == news.taskId) task = news;
        }
    }
    Raise("DailyTaskEvent");
    Mark("HuntingActivity_DailyTask", "HuntingActivity_WeeklyActivity", "HuntingActivity_MagicBoxManual");
    Send(C2S_OpenWeeklyActivityView());
    Send(C2S_MagicBoxManualView());
    if (user.playerReturnData.isPlayerReturn && user.hunterLevel >= firstRankOfReturned)
        Send(C2S_PlayerReturn());
    Send(C2S_SeasonAdventureTask());
}

void TakeTaskRewards(const S2C_GetTaskRewardByType& reply) {
    enum { WeeklyActivity = 1, MagicBoxManual = 2 };
    constexpr size_t experienceForOne = 10;
    if (reply.rtCode != ApiMessage::Success) return WarnOf(reply.rtCode);
    const size_t experience = experienceForOne * reply.taskIdArray.size();
    if (reply.type == MagicBoxManual) {
        Mark("HuntingActivity_MagicBoxManual");
        UINotificationUtil::ShowToast(Text("魔盒手册经验*{0}", experience));
        Send(C2S_MagicBoxManualView());
    } else if (reply.type == WeeklyActivity) {
        Mark("HuntingActivity_WeeklyActivity");
        UINotificationUtil::ShowToast(Text("周活动经验*{0}", experience));
    }
}

void Hear() {
    OnAny<S2C_DailyTaskData>([](auto& user, auto& news) { TakeTask(user, news); });
    OnAny<S2C_GetTaskRewardByType>([](auto&, auto& reply) { TakeTaskRewards(reply); });
    OnSuccess<S2C_OpenTaskView>([](auto& user, auto& reply) {
        user.taskboxstate = reply.activeBoxState;
        user.totalactive = reply.activeValue;
        Mark("HuntingActivity_DailyTask");
    });
    OnSuccess<S2C_ReceiveDailyTask>([](auto& user, auto& reply) {
        user.diamond = reply.diamond;
        user.newYearMoney = reply.newYearMoney;
        user.totalDailyTaskFinishNum++;
        Mark("LobbyUI_PlayerLevel");
        Raise(EventName::RedImageEvent::NewHunter);
    });
}

const Hearer tasks(&Hear);

}  // namespace

}  // namespace vobrk::Answers
