#include "game/panels/returning/PlayerReturnTaskPanel.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "game/account/TaskWays.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Tasks.h"
#include "game/core/TextUtils.h"
#include "game/panels/returning/PlayerReturnNotification.h"
#include "game/panels/returning/ReturnPass.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/Toast.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<PlayerReturnTaskPanel> registered;

constexpr int ofReturned = 3;  // as C2S_GetTaskRewardByType has it

struct Gain {
    int exp = 0;
    std::vector<Reward> reward{};
};
Gain GainOf(const DailyTaskConfigRow& row) {
    constexpr int kind = 11;
    const auto place =
        static_cast<size_t>(std::ranges::find(row.SpecialTaskType, kind) - row.SpecialTaskType.begin());
    const auto rewards = RewardsOf(row.SpecialRewardType, row.SpecialRewardConfig, row.SpecialRewardNum);
    if (place >= rewards.size() || place >= row.SpecialActiveNum.size()) return {};
    return {row.SpecialActiveNum[place], {rewards[place]}};
}

void Report(int task, const Gain& gain) {
    const RewardTrack::Progress pass = ReturnPass::Progress();
    const bool rises = !ReturnPass::IsFull() && pass.exp + gain.exp > pass.expOfLevel;
    std::string types, configs;
    for (const Reward& reward : gain.reward) {
        types = std::to_string(reward.type);
        configs = reward.config;
    }
    LogManager::LogEventToServer(30044, {"0", std::to_string(task), std::to_string(gain.exp),
                                         std::to_string(pass.level + rises), types, configs});
}

void TellGain(const S2C_GetTaskRewardByType& reply) {
    if (reply.rtCode != ApiMessage::Success || reply.type != ofReturned) return;
    for (int task : reply.taskIdArray) {
        const auto* row = DailyTaskConfig::Instance->TryGet(task);
        if (!row) continue;
        const Gain gain = GainOf(*row);
        Report(task, gain);
        Toast("通行证经验获得", gain.exp);
    }
}

}  // namespace

void PlayerReturnTaskPanel::Awake() {
    BaseSubPanel::Awake();
    OnReply<S2C_PlayerReturnTask>([this](const S2C_PlayerReturnTask&) { UpdateTaskView(); });
    OnReply<S2C_GetTaskRewardByType>(&TellGain);
}

void PlayerReturnTaskPanel::OnShow() {
    BaseSubPanel::OnShow();
    UpdateTaskView();
    Send(C2S_PlayerReturnTask());
}

void PlayerReturnTaskPanel::UpdateTaskView() {
    const UserDataManager& user = *UserDataManager::Instance();
    const RewardTrack::Progress pass = ReturnPass::Progress();
    levelText->text = std::to_string(pass.level);
    levelLine->SetValue(static_cast<float>(pass.exp) / static_cast<float>(pass.expOfLevel));
    progressText->text = ReturnPass::IsFull() ? Utils::GetTranslationSafely("已满级")
                                              : Text("{0}/{1}", pass.exp, pass.expOfLevel);
    const int most = BaseSettingConfig::Instance->Get("PlayerReturnBaseConfig")->Value4.at(0);
    taskInformation->text =
        Utils::FormatTerm("每日经验获取上限<color=#72FF4F>({0}/{1})</color>，任务每日6:00刷新",
                          user.playerReturnTotalActive, most);
    std::vector<S2C_DailyTaskData> tasks = user.playerReturnDailyTaskData;
    SortByState(tasks);
    taskItem.Fill(tasks, [this](TaskRow& item, const S2C_DailyTaskData& data, int) { ShowTask(item, data); });
}

void PlayerReturnTaskPanel::ShowTask(TaskRow& item, const S2C_DailyTaskData& data) {
    const auto* row = DailyTaskConfig::Instance->TryGet(data.taskId);
    item.SetActive(row);
    if (!row) return;
    const auto go = [way = row->CheckType] {
        UIUtils::GoToTask(UIUtils::TaskList::ReturnTasks, way);
        PlayerReturnNotification::HideMainView();
    };
    const auto take = [this, id = data.taskId] {
        C2S_GetTaskRewardByType request;
        request.type = ofReturned;
        request.taskIdArray = {id};
        claim.Ask<S2C_GetTaskRewardByType>(request);
    };
    const Gain gain = GainOf(*row);
    item.Show(row->Translate(row->Name_TxLocalize), data.num, row->Num, StateOf(data), go, take);
    item.gainText->text = Text("+{0}", gain.exp);
    item.reward.Show(gain.reward);
}

}  // namespace vobrk
