/*
 * Lists the rewards for a number of recharge days, grouped into stages, and lets the player claim
 * those that are ready. When shown, the page first draws what `info` already holds, then asks the
 * server and draws again when the reply comes. `stage` is an index into the list that Stages()
 * builds from the config, and ShowDays shows the rows of that stage.
 */
#include <algorithm>

#include "engine/base/Kinds.h"
#include "game/config/tables/Funds.h"
#include "game/core/TextUtils.h"
#include "game/panels/gifts/NewFirstRechargeLoginPushNotification.h"
#include "game/protocol/ApiMessage.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<RechargeDaysPage> registered;

using Row = NewFirstRechargeLoginRewardConfigRow;

// The answer lists the days whose rewards can be claimed.
RewardState StateOfDay(const Row& row, const S2C_FirstRechargeGetCumulativeInfo& info) {
    // Has to be tested first, because a day that can be claimed may also lie within rechargeDay.
    // With rechargeDay 5 and rewardDays 4 and 5, days 1 to 3 are taken, 4 and 5 are ready, and 6
    // is short.
    if (std::ranges::count(info.rewardDays, row.ID) > 0) return RewardState::Ready;
    return row.ID <= info.rechargeDay ? RewardState::Taken : RewardState::Short;
}

std::vector<int> Stages() {
    std::vector<int> stages;
    for (const Row& row : NewFirstRechargeLoginRewardConfig::Instance->rowList())
        if (std::ranges::count(stages, row.RewardLevel) == 0) stages.push_back(row.RewardLevel);
    return stages;
}

}  // namespace

void RechargeDaysPage::Awake() {
    BaseSubPanel::Awake();
    rewardCloseBtn->SetClick([this] { Hide(); });
    stages.onSelect = [this](int newStage) {
        stage = newStage;
        ShowDays();
    };
    OnReply<S2C_FirstRechargeGetCumulativeInfo>([this](const S2C_FirstRechargeGetCumulativeInfo& reply) {
        // After a failed reply the last good `info` stays on the page.
        if (reply.rtCode != ApiMessage::Success) return;
        info = reply;
        ShowStages();
    });
}

void RechargeDaysPage::OnShow() {
    BaseSubPanel::OnShow();
    ShowStages();
    Send(C2S_FirstRechargeGetCumulativeInfo());
}

void RechargeDaysPage::ShowStages() {
    rechargeDayTxt->text = Utils::FormatTerm("当前累计充值天数N", info.rechargeDay);
    std::vector<Widget*> buttons;
    levelToggle.Fill(Stages(), [&](Stage& one, int number, int) {
        one.LevelToggleTxt->text = Utils::FormatTerm("N阶段", number);
        buttons.push_back(one.Root()->GetComponent<Widget>());
    });
    stages.SetButtons(buttons);
    stages.ShowSelected(stage);
    ShowDays();
}

void RechargeDaysPage::ShowDays() {
    std::vector<const Row*> rows;
    for (const Row& row : NewFirstRechargeLoginRewardConfig::Instance->rowList())
        if (row.RewardLevel == Stages().at(static_cast<size_t>(stage))) rows.push_back(&row);
    std::ranges::stable_sort(rows, {}, [this](const Row* row) {
        // Indexed by RewardState, so it depends on the order of that enum. Ready days come first
        // and taken ones last, and the stable sort keeps the table's order within each group: in
        // the case of 5 days above, the list reads 4, 5, 6, 1, 2, 3.
        constexpr int places[] = {1, 0, 2};  // of short, ready, taken
        return places[static_cast<int>(StateOfDay(*row, info))];
    });
    day.Fill(rows, [this](Day& one, const Row* row, int) {
        const RewardState state = StateOfDay(*row, info);
        one.dayDescTxt->text = Utils::FormatTerm("累计充值第N天", row->ID);
        one.reward.Show(RewardsOf(row->RewardType, row->RewardConfig, row->RewardNum));
        one.hasReward->SetActive(state == RewardState::Taken);
        one.noFinishReward->SetActive(state == RewardState::Short);
        one.rewardBtn->SetActive(state == RewardState::Ready);
        one.rewardBtn->SetClick([this] {
            claim.Ask<S2C_FirstRechargeGetCumulativeInfo>(C2S_FirstRechargeGetCumulativeReward());
        });
    });
}

}  // namespace vobrk
