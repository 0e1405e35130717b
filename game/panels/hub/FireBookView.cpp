#include "engine/base/Kinds.h"
#include "game/account/TaskWays.h"
#include "game/account/TimeTexts.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/Activities.h"
#include "game/config/tables/Settings.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/Awaited.h"
#include "game/panels/kit/ChestBar.h"
#include "game/panels/kit/Countdown.h"
#include "game/panels/kit/TaskRow.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/ui/SubPanel.h"
#include "game/ui/Toast.h"

namespace vobrk {

// Tasks for each of an account's first days. Their points open boxes, until the book closes.
class FireBookView : public BaseSubPanel {
public:
    struct DayButton : Elements {
        EL(Label, dayText);
        EL(Image, lockImg);
        EL(Image, redImg);
    };
    Group<ChestBar> boxes{*this, "boxes"};
    EL(Countdown, timeText);
    Rows<DayButton> btnItem{*this, "btnItem"};
    Rows<TaskRow> taskItem{*this, "taskItem"};

protected:
    void Awake() override {
        BaseSubPanel::Awake();
        boxes->onClaim = [this](int index) {
            C2S_FireBookGetBox request;
            request.index = index;
            claim.Ask<S2C_FireBookGetBox>(request);
        };
        OnReply<S2C_FireBookRefreshView>([this](const S2C_FireBookRefreshView& reply) {
            reply.remainTime > 0 ? timeText->SetLeft(static_cast<double>(reply.remainTime))
                                 : timeText->Stop();
            ShowAll();
        });
        OnReply<S2C_FireBookGetReward>([this](auto&) { ShowAll(); });
        OnReply<S2C_FireBookGetBox>([this](auto&) { ShowAll(); });
    }
    void OnShow() override {
        BaseSubPanel::OnShow();
        ShowAll();
        Ask();
    }

private:
    static const S2C_FireBookRefreshView& Book() { return UserDataManager::Instance()->fireBookInfo; }
    static void Ask() {
        C2S_FireBookRefreshView request;
        request.day = Book().curDay;
        Send(request);
    }

    void ShowAll() {
        if (clickDay == 0) clickDay = Book().curDay;
        ShowBoxes();
        ShowDays();
        ShowTasks();
    }

    void ShowBoxes() {
        const auto* progress = BaseSettingConfig::Instance->TryGet("HunterNewYearRewardProgress");
        if (!progress) return;
        std::vector<RewardState> states;
        for (int state : Book().boxStateArray) states.push_back(RewardState{std::clamp(state, 0, 2)});
        boxes->Show(Book().curExp, progress->Value3, states, progress->Value4);
    }

    void ShowDays() {
        const auto& waits = UserDataManager::Instance()->FireBookTaskRed;
        btnItem.Fill(waits, [this](DayButton& item, bool isWaiting, int index) {
            const int day = index + 1;
            const bool isLocked = day > Book().curDay;
            item.dayText->text = Utils::FormatTerm("DayRemain", UIUtils::ConvertToChinese(day), day);
            item.lockImg->SetActive(isLocked);
            item.redImg->SetActive(isWaiting && !isLocked);
            item.Root()->GetComponent<Widget>()->SetSprite(
                Text("HuntingActivityNotification/NewDaySeven_leftBtn_{0}", day == clickDay ? 2 : 1));
            item.SetClick([this, day] { ShowDay(day); });
        });
    }
    void ShowDay(int day) {
        if (day > Book().curDay) return Toast("FireBookLockDayToast");
        clickDay = day;
        ShowAll();
        Ask();
    }

    void ShowTasks() {
        std::vector<S2C_DailyTaskData> tasks;
        for (const S2C_DailyTaskData& task : Book().newYearTaskData) {
            const auto* row = FireBookConfig::Instance->TryGet(task.taskId);
            if (row && row->Day == clickDay) tasks.push_back(task);
        }
        SortByState(tasks);
        taskItem.Fill(tasks, [this](TaskRow& item, const S2C_DailyTaskData& task, int) {
            const FireBookConfigRow& row = *FireBookConfig::Instance->Get(task.taskId);
            const RewardState state = StateOf(task);
            item.Show(
                row.Translate(row.Name_TxLocalize), task.num, row.totalNum, state,
                [&row] { UIUtils::NewSevenDayTaskConfigGoto(row); }, [this, id = row.ID] { Claim(id); });
            item.gainText->text = Text("+{0}", row.RewardValue);
            item.reward.Show(RewardsOfBox(row.BoxID), state);
        });
    }
    void Claim(int task) {
        C2S_FireBookGetReward request;
        request.getType = 1;
        request.taskId = task;
        claim.Ask<S2C_FireBookGetReward>(request);
    }

    int clickDay = 0;  // 0: no day chosen yet
    Awaited claim;
};

static const Kinds<Component>::Of<FireBookView> registered;

}  // namespace vobrk
