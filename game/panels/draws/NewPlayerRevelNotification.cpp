#include <algorithm>

#include "game/account/TimeTexts.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/Activities.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/Awaited.h"
#include "game/panels/kit/TaskRow.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Tabs.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

// The kinds of draws that new players are rewarded for.
struct Draws {
    const char* task;
    const char* panel;
    const char* button;
    BaseProtocol::Ints S2C_NewPlayerRevel::*states;
};
const Draws all[] = {
    {"累计抽卡{0}次", "SummonCardNotification", "去召唤", &S2C_NewPlayerRevel::cardStatus},
    {"累计抽取魔印{0}次", "NewPetSigilExtractNotification", "去提取", &S2C_NewPlayerRevel::sigilStatus},
    {"累计抽取藏品{0}次", "RelicsDrawNotification", "去祈祷", &S2C_NewPlayerRevel::relicsStatus},
};

}  // namespace

// Rewards for the first draws of cards, sigils and relics, as long as a player is new.
class NewPlayerRevelNotification : public BaseUIPanel {
public:
    EL(Button, closeBtn);
    EL(Button, cardButton);
    EL(Button, sigilButton);
    EL(Button, relicsButton);
    EL(Label, timeText);
    RewardRow finishRewardItem{*this, "finishRewardItem"};
    EL(Button, finishRewardButton);
    EL(Label, finishTipText);
    EL(Label, finishReceivedTipText);
    EL(Label, finishProgressText);
    Rows<TaskRow> taskItem{*this, "taskItem"};
    EL(Button, goDrawCardButton);

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        tabs.onSelect = [this](int) { ShowTasks(); };
        tabs.SetButtons({cardButton.Get(), sigilButton.Get(), relicsButton.Get()});
        tabs.ShowSelected(0);
        finishRewardButton->SetClick([this] { Claim(static_cast<int>(Row().DrawNumRequired.size())); });
        AddListener(EventName::UserDataEvent::OnNewPlayerRevel,
                    On(this, &NewPlayerRevelNotification::OnNewPlayerRevelInfo));
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        OnNewPlayerRevelInfo();
        Send(C2S_NewPlayerRevel());
    }
    void UpdateByReconnect() override { OnShow(); }

private:
    static const S2C_NewPlayerRevel& Revel() { return UserDataManager::Instance()->newPlayerRevelData; }
    int KindShown() const { return tabs.Selected() + 1; }
    const NewPlayerRevelConfigRow& Row() const { return *NewPlayerRevelConfig::Instance->Get(KindShown()); }

    void OnNewPlayerRevelInfo() {
        ShowTime();
        ShowTasks();
    }

    static std::function<void()> WayTo(const char* panel) {
        return [panel] { UIPanelManager::ShowPanel(panel); };
    }

    void ShowTime() {
        timeText->text.clear();
        if (Revel().endTime == 0) return;  // the server hasn't told it yet
        const auto left = UIUtils::CalculateRemainingTime2DHMS(Revel().endTime);
        if (!left) {
            timeText->text = Utils::GetTranslationSafely("已过期");
            return;
        }
        const auto [days, hours, minutes, seconds] = *left;
        timeText->text = days < 1 ? Utils::FormatTerm("剩余{0}小时", hours)
                                  : Utils::FormatTerm("剩余{0}天{1}小时", days, hours);
    }

    void ShowTasks() {
        const NewPlayerRevelConfigRow& row = Row();
        const Draws& draws = all[tabs.Selected()];
        goDrawCardButton->text = Utils::GetTranslationSafely(draws.button);
        goDrawCardButton->SetClick([&draws] { UIPanelManager::ShowPanel(draws.panel); });
        const auto& nums = Revel().drawNum;
        const auto place = static_cast<size_t>(tabs.Selected());
        const int drawn = place < nums.size() ? nums[place] : 0;
        const auto rewards = RewardsOf(row.RewardType, row.RewardConfig, row.RewardNum);
        const auto isReached = [&](int needed) { return drawn >= needed; };
        taskItem.Fill(row.DrawNumRequired, [&](TaskRow& task, int needed, int step) {
            const RewardState state = IsTaken(step)       ? RewardState::Taken
                                      : isReached(needed) ? RewardState::Ready
                                                          : RewardState::Short;
            task.Show(Utils::FormatTerm(draws.task, needed), drawn, needed, state, WayTo(draws.panel),
                      [this, step] { Claim(step); });
            if (step < std::ssize(rewards)) task.reward.Show({rewards[static_cast<size_t>(step)]}, state);
        });

        const int steps = static_cast<int>(row.DrawNumRequired.size());
        const auto reached = std::ranges::count_if(row.DrawNumRequired, isReached);
        const bool isTaken = IsTaken(steps), isReady = !isTaken && reached == steps;
        finishProgressText->text = Text("{0}/{1}", reached, steps);
        finishRewardButton->SetActive(isReady);
        finishTipText->SetActive(!isTaken && !isReady);
        finishReceivedTipText->SetActive(isTaken);
        finishRewardItem.Show(RewardsOf(row.FinishRewardType, row.FinishRewardConfig, row.FinishRewardNum),
                              isTaken   ? RewardState::Taken
                              : isReady ? RewardState::Ready
                                        : RewardState::Short);
    }

    bool IsTaken(int step) const {
        constexpr int taken = 2;
        const auto& states = Revel().*all[tabs.Selected()].states;
        return step < std::ssize(states) && states[static_cast<size_t>(step)] == taken;
    }

    void Claim(int step) {
        C2S_NewPlayerRevel request;
        request.receiveRevelType = KindShown();
        request.receiveIndex = {step};
        claim.Ask<S2C_NewPlayerRevel>(request);
    }

    Tabs tabs;
    Awaited claim;
};

static const PanelClass<NewPlayerRevelNotification> registered;

}  // namespace vobrk
