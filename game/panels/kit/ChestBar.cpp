#include "game/panels/kit/ChestBar.h"

#include <algorithm>

#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

void ChestBar::Show(int value, const std::vector<int>& needed, const std::vector<RewardState>& states,
                    const std::vector<int>& boxes) {
    const int whole = needed.empty() ? 1 : std::max(1, needed.back());
    bar->GlideTo(static_cast<float>(value) / static_cast<float>(whole));
    valueText->text = std::to_string(value);
    chest.Fill(needed, [&](Chest& item, int least, int index) {
        const auto place = static_cast<size_t>(index);
        const RewardState state = place < states.size() ? states[place] : RewardState::Short;
        const int box = place < boxes.size() ? boxes[place] : 0;
        Widget& slot = *item.Root()->GetComponent<Widget>();
        slot.anchorMin.x = slot.anchorMax.x = static_cast<float>(least) / static_cast<float>(whole);
        slot.anchoredPosition.x = 0;
        const auto rewards = RewardsOfBox(box);
        const Reward first = rewards.empty() ? Reward{30, std::to_string(box)} : rewards[0];
        item.goodsItem->InitGoodsItem({first.type, first.config, first.num, index});
        RewardRow::ShowState(*item.goodsItem, state);
        item.goodsItem->SetClick([this, index, state, box] { Press(index, state, box); });
        item.neededText->text = std::to_string(least);
    });
}

void ChestBar::Press(int index, RewardState state, int box) const {
    if (state == RewardState::Taken) Toast("已领取");
    if (state == RewardState::Short)
        UIPanelManager::ShowPanel("ViewTreasureChestNotification", box, std::string());
    if (state == RewardState::Ready && onClaim) onClaim(index);
}

}  // namespace vobrk
