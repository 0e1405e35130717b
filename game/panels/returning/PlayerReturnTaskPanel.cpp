#include "game/panels/returning/PlayerReturnTaskPanel.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "game/account/TaskWays.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/config/TaskLists.h"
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

void Report(int task, const TaskLists::Entry& gain) {
    const RewardTrack::Progress pass = ReturnPass::Progress();
    const bool rises = !ReturnPass::IsFull() && pass.exp + gain.points > pass.expOfLevel;
    LogManager::LogEventToServer(
        30044, {"0", std::to_string(task), std::to_string(gain.points), std::to_string(pass.level + rises),
                std::to_string(gain.type), gain.config});
}

void TellGain(const S2C_GetTaskRewardByType& reply) {
    if (reply.rtCode != ApiMessage::Success || reply.type != TaskLists::ClaimReturned) return;
    for (int task : reply.taskIdArray) {
        const auto gain = TaskLists::In(TaskLists::Returned, task);
        if (!gain) continue;
        Report(task, *gain);
        Toast("通行证经验获得", gain->points);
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
    const auto entry = TaskLists::In(TaskLists::Returned, data.taskId);
    item.SetActive(entry.has_value());
    if (!entry) return;
    const DailyTaskConfigRow& row = *entry->row;
    const auto go = [way = row.CheckType] {
        UIUtils::GoToTask(UIUtils::TaskList::ReturnTasks, way);
        PlayerReturnNotification::HideMainView();
    };
    const auto take = [this, id = data.taskId] {
        C2S_GetTaskRewardByType request;
        request.type = TaskLists::ClaimReturned;
        request.taskIdArray = {id};
        claim.Ask<S2C_GetTaskRewardByType>(request);
    };
    item.Show(row.Translate(row.Name_TxLocalize), data.num, row.Num, StateOf(data), go, take);
    item.gainText->text = Text("+{0}", entry->points);
    item.reward.Show({{entry->type, entry->config, entry->num}});
}

}  // namespace vobrk
