#include "game/panels/kit/RewardRow.h"

#include "game/account/money/Rewards.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/core/TextUtils.h"

namespace vobrk {

namespace {

template <class Configs>
std::vector<Reward> Collect(const std::vector<int>& types, const Configs& configs,
                            const std::vector<int>& nums) {
    std::vector<Reward> rewards;
    for (size_t i = 0; i < types.size(); i++) {
        rewards.push_back(
            {types[i], i < configs.size() ? std::string(configs[i]) : "", i < nums.size() ? nums[i] : 1});
    }
    return rewards;
}

}  // namespace

std::vector<Reward> RewardsOf(const std::vector<int>& types, const std::vector<std::string>& configs,
                              const std::vector<int>& nums) {
    return Collect(types, configs, nums);
}

std::vector<Reward> RewardsOf(const BaseProtocol::Ints& types, const BaseProtocol::Strings& configs,
                              const BaseProtocol::Ints& nums) {
    return Collect(types, configs, nums);
}

std::vector<Reward> RewardsOfBox(int box) {
    const auto* row = NewTreasureConfig::Instance->TryGet(box);
    if (!row) return {};
    return Collect(row->ForUIType, row->ForUIConfig, row->ForUINum);
}

void RewardRow::Show(const std::vector<Reward>& rewards, RewardState state) {
    Fill(rewards, [state](UIGoodsItem& slot, const Reward& reward, int index) {
        slot.InitGoodsItem({reward.type, reward.config, reward.num, index});
        ShowState(slot, state);
    });
}

void RewardRow::ShowForSale(const std::vector<Reward>& rewards) {
    Show(rewards);
    for (int i = 0; i < Count(); i++) {
        const Reward& reward = rewards[static_cast<size_t>(i)];
        UIGoodsItem& slot = (*this)[i];
        slot.tipsTxt->text = Utils::GetTranslationSafely("已拥有");
        slot.SetTipsTextShowOrHide(Utils::HasLook(reward.type, reward.config));
    }
}

void RewardRow::ShowState(UIGoodsItem& slot, RewardState state) {
    slot.SetGoodsItemEffect(state == RewardState::Ready);
    slot.SetCanClickRewardAnimation(state != RewardState::Ready);
    slot.SetGoodsItemDarkImg(state == RewardState::Taken);
    slot.SetGoodsItemGetImg(state == RewardState::Taken);
}

}  // namespace vobrk
