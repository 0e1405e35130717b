#include <algorithm>

#include "game/account/Money.h"
#include "game/account/Rewards.h"
#include "game/account/answers/Answers.h"
#include "game/config/tables/Settings.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/protocol/messages/RechargeMessages.h"
#include "game/protocol/messages/SeasonMessages.h"
#include "game/protocol/messages/SeasonTeamMessages.h"
#include "game/protocol/messages/ShopMessages.h"
#include "game/protocol/messages/SideBattleMessages.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk::Answers {

namespace {

using Event = EventName::UserDataEvent;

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

template <class Reply>
void TakeFirstRecharge(UserDataManager& user, const Reply& reply) {
    user.DeriveFirstRecharge(reply.getType, reply.day, reply.curHasBuy);
    Mark("LobbyUI_FirstRecharge");
}

}  // namespace

void HearActivities() {
    // Tasks.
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

    // Signing in.
    OnSuccess<S2C_DailySign>([](auto& user, auto&) {
        user.isFinishDailySign = true;
        user.finishDailySign++;
        Mark("HuntingActivity_SevenLoginDay");
    });
    OnSuccess<S2C_AnniversarySign>([](auto& user, auto&) {
        user.anniversaryInfoData.isFinishAnniversarySign = true;
        user.anniversaryInfoData.finishAnniversarySignDay++;
        Mark("HuntingActivity_AnniversarySign");
    });
    OnSuccess<S2C_TwentyEightDaysSign>([](auto& user, auto& reply) {
        auto& signs = user.twentyEightDaysSignInfo;
        signs.day = reply.day;
        signs.signDay = reply.signDay;
        signs.refreshState = reply.refreshState;
        signs.isSigned = reply.isSigned;
    });

    // Purchases and gifts.
    OnSuccess<S2C_FirstRechargeInfoData>([](auto& user, auto& reply) { TakeFirstRecharge(user, reply); });
    OnSuccess<S2C_FirstRechargeGetReward>([](auto& user, auto& reply) { TakeFirstRecharge(user, reply); });
    OnSuccess<S2C_FirstRechargeGetCumulativeInfo>([](auto& user, auto& reply) {
        user.isGetFirtRechargeCumulative = !reply.rewardDays.empty() && user.firstRechargeDay > 1;
        Mark("LobbyUI_FirstRecharge");
    });
    OnSuccess<S2C_RecommendGift>([](auto& user, auto& reply) {
        user.recommendGiftInfo = reply;
        Mark("LobbyUI_RecommendGift1", "LobbyUI_RecommendGift3");
        Raise(Event::OnRecommendGift);
    });
    OnSuccess<S2C_FundGift>([](auto& user, auto& reply) {
        user.fundGiftInfo[reply.fundId] = reply.fundInfo;
        const auto* echoDream = BaseSettingConfig::Instance->TryGet("EchoDreamFundID");
        if (echoDream && user.fundGiftInfo.contains(echoDream->Value1))
            Mark("HuntingActivity_EchoDreamFundGift");
    });
    OnAny<S2C_RefreshLimitedInfoData>([](auto& user, auto& news) {
        user.limitedInfo = news.limitedInfoData;
        Raise(Event::OnEpitaphSpaceDataUpdate);
    });

    // For players who come back.
    OnAny<S2C_PlayerReturn>([](auto& user, auto& reply) {
        user.playerReturnData = reply;
        Raise(Event::OnPlayerReturn, reply.isPlayerReturn && reply.isFirstTimeOpen);
        Raise(Event::OnPlayerReturnEntrance);
    });
    OnSuccess<S2C_PlayerReturnDailySign>([](auto& user, auto& reply) {
        user.playerReturnFinishDailySign = reply.finishDailySignDay;
        user.isPlayerReturnFinishDailySign = reply.isFinishDailySign;
    });
    OnSuccess<S2C_PlayerReturnBattlePass>([](auto& user, auto& reply) {
        user.playerReturnBattlePassData = reply;
        Mark("PlayerReturn_BattlePass");
    });
    OnSuccess<S2C_PlayerReturnTask>([](auto& user, auto& reply) {
        user.playerReturnTotalActive = reply.dayExp;
        user.playerReturnDailyTaskData = reply.playerReturnTask;
    });

    // Events and seasons.
    OnSuccess<S2C_ActivityFlipCardInfo>([](auto& user, auto& reply) {
        user.activityFlipCardInfo = reply;
        Raise(Event::OnFlipCardActivityEntrance);
        Mark("HuntingActivity_ActivityFlipCard");
    });
    OnSuccess<S2C_AbyssBoxInfoData>([](auto& user, auto& reply) {
        user.abyssalBoxInfoData = reply;
        Mark("HuntingActivity_PerDayEnergyBox", "HuntingActivity_PerWeekEnergyBox");
    });
    OnSuccess<S2C_GetAbyssBox>([](auto& user, auto& reply) {
        user.abyssalBoxInfoData = reply.abyssBoxInfoData;
        UIUtils::NewOpenBox(reply.boxData);
        Mark("HuntingActivity_PerDayEnergyBox", "HuntingActivity_PerWeekEnergyBox");
    });
    OnSuccess<S2C_SeasonAdventureTask>([](auto& user, auto& reply) {
        user.seasonAdventureData.taskData = reply;
        Mark("SeasonAdventure");
    });
    OnSuccess<S2C_SeasonTeamMessage>([](auto& user, auto& reply) {
        user.seasonAdventureData.hasMessage = !reply.playerNameArray.empty();
        Mark("SeasonAdventure_Team_Message");
    });
    OnSuccess<S2C_NewPlayerRevel>([](auto& user, auto& reply) {
        user.newPlayerRevelData = reply;
        Mark("LobbyUI_NewPlayerRevel");
        Raise(Event::OnNewPlayerRevel);
    });
    OnSuccess<S2C_EchoDream>(
        [](auto&, auto& reply) { UIPanelManager::ShowPanel("EchoDreamEnterNotification", reply); });
}

}  // namespace vobrk::Answers
