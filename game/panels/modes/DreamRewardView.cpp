#include "game/panels/modes/DreamRewardView.h"

#include <algorithm>

#include "game/config/tables/Settings.h"
#include "game/core/TextUtils.h"

namespace vobrk {

void DreamRewardView::Init() {
    btnRewardClose->SetClick([this] { SetActive(false); });
}

void DreamRewardView::Open(const DreamLadder& ladder) {
    SetActive(true);
    Show(ladder);
    const int first = ladder.ready.empty() ? ladder.layer : ladder.ready.front();
    rewardScrollView->GoTo(first - 1);
}

void DreamRewardView::Show(const DreamLadder& ladder) {
    constexpr int ahead = 3;
    ShowBigReward(ladder.layer);
    const int count = std::min(ladder.layer + ahead, DreamLadder::Layers() - 1);
    rewardScrollView.Fill(count, [this, ladder](RewardItem& item, int index) {
        const int layer = index + 1;
        const RewardState state = ladder.StateOf(layer);
        item.layerNum->text = Utils::FormatTerm("第n节点层", layer);
        item.reward.Show(RewardsOfBox(EchoDreamNodeConfig::Instance->Get(layer)->NewTreasureConfig), state);
        item.btnReward->SetActive(state == RewardState::Ready);
        item.hasReward->SetActive(state == RewardState::Taken);
        item.noFinishReward->SetActive(state == RewardState::Short);
        item.btnReward->SetClick([this] { Claim(); });
    });
}

void DreamRewardView::ShowBigReward(int layer) {
    const auto& all = BaseSettingConfig::Instance->Get("EchoDreamList")->Value3;
    const auto next = std::ranges::find_if(all, [layer](int big) { return big > layer; });
    const auto* row = next == all.end() ? nullptr : EchoDreamNodeConfig::Instance->TryGet(*next);
    bigReward->SetActive(row);
    if (!row) return;
    bigLayerNum->text = Utils::FormatTerm("第n节点层", *next);
    bigRewardItem.Show(RewardsOfBox(row->NewTreasureConfig));
}

void DreamRewardView::Claim() { claim.Ask<S2C_EchoDream>(C2S_EchoDreamLevelReward()); }

}  // namespace vobrk
