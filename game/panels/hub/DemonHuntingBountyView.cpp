#include "engine/base/Kinds.h"
#include "game/account/TaskWays.h"
#include "game/account/UserDataManager.h"
#include "game/account/money/Prices.h"
#include "game/config/TaskLists.h"
#include "game/config/tables/Tasks.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/Awaited.h"
#include "game/panels/kit/ChestBar.h"
#include "game/panels/kit/TaskRow.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// The board with the day's bounties, and the boxes that their points open.
class DemonHuntingBountyView : public BaseSubPanel {
public:
    struct TaskItem : Elements {
        EL(Image, taskdifficult);
        EL(Label, taskcontent);
        EL(Label, taskschedule);
        EL(Image, rewardtype);
        EL(Label, taskreward);
        EL(Label, taskactive);
        EL(Button, receivebtn);
        EL(Button, gotobtn);
        EL(Image, taskreceived);
    };
    Group<ChestBar> allbox{*this, "allbox"};
    Rows<TaskItem> taskitem{*this, "taskitem"};

protected:
    void Awake() override {
        BaseSubPanel::Awake();
        allbox->onClaim = [this](int index) {
            C2S_OpenActiveBox request;
            request.boxIndex = index;
            request.taskType = TaskLists::bounties;
            open.Ask<S2C_OpenActiveBox>(request);
        };
        OnReply<S2C_ReceiveDailyTask>([this](auto&) { ShowAll(); });
        OnReply<S2C_OpenActiveBox>([this](auto&) { ShowAll(); });
        OnReply<S2C_OpenTaskView>([this](auto&) { ShowAll(); });
        AddListener(EventName::DailyTaskEvent::BaseStr, On(this, &DemonHuntingBountyView::ShowAll));
    }
    void OnShow() override {
        BaseSubPanel::OnShow();
        ShowAll();
        C2S_OpenTaskView request;
        request.taskType = TaskLists::bounties;
        Send(request);
    }

private:
    void ShowAll() {
        ShowBoxes();
        auto tasks = UserDataManager::Instance()->dailyTaskDataArray;
        SortByState(tasks);
        taskitem.Fill(tasks, [this](TaskItem& item, const S2C_DailyTaskData& task, int) {
            const auto* row = DailyTaskConfig::Instance->TryGet(task.taskId);
            row ? ShowTask(item, task, *row) : item.SetActive(false);
        });
    }

    void ShowBoxes() {
        const UserDataManager& user = *UserDataManager::Instance();
        const auto* board = TaskConfig::Instance->TryGet(TaskLists::bounties);
        if (!board) return;
        std::vector<RewardState> states;
        for (size_t i = 0; i < board->ActiveValue.size(); i++) {
            const bool isOpened = i < user.taskboxstate.size() && user.taskboxstate[i] == 2;
            states.push_back(isOpened                                    ? RewardState::Taken
                             : user.totalactive >= board->ActiveValue[i] ? RewardState::Ready
                                                                         : RewardState::Short);
        }
        allbox->Show(user.totalactive, board->ActiveValue, states, board->BoxID);
    }

    void ShowTask(TaskItem& item, const S2C_DailyTaskData& task, const DailyTaskConfigRow& row) {
        const RewardState state = StateOf(task);
        const char* difficulty = row.ID >= 30000 ? "S" : row.ID >= 20000 ? "A" : row.ID >= 10000 ? "B" : "";
        item.taskdifficult->SetSprite(Text("HuntingActivityNotification/missionLevel_{0}", difficulty));
        item.taskcontent->text = row.Translate(row.Name_TxLocalize);
        item.taskschedule->text = Utils::FormatTerm("进度：{0}/{1}", task.num, row.Num);
        UIUtils::SetMoneySpriteNew(*item.rewardtype, row.RewardType);
        item.taskreward->text = Text("x{0}", row.RewardNum);
        item.taskactive->text = Text("x{0}", row.RewardActivevalue);
        item.receivebtn->SetActive(state == RewardState::Ready);
        item.gotobtn->SetActive(state == RewardState::Short);
        item.taskreceived->SetActive(state == RewardState::Taken);
        item.Root()->GetComponent<Widget>()->alpha = state == RewardState::Taken ? 0.6f : 1;
        item.receivebtn->SetClick([this, id = row.ID] {
            C2S_ReceiveDailyTask request;
            request.taskId = id;
            claim.Ask<S2C_ReceiveDailyTask>(request);
        });
        item.gotobtn->SetClick([&row] { UIUtils::DailyTaskConfigGoto(row); });
    }

    Awaited claim, open;
};

static const Kinds<Component>::Of<DemonHuntingBountyView> registered;

}  // namespace vobrk
