#include <algorithm>

#include "game/account/SeasonPasses.h"
#include "game/account/connection/LogManager.h"
#include "game/config/tables/GiftPacks.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/PackButton.h"
#include "game/panels/kit/RewardTrack.h"
#include "game/panels/season/SeasonSystemUtils.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

// Sells the second track of a pass, alone or with levels, and lists what each offer brings.
class SeasonBattlePassAdvanceNotification : public BaseUIPanel {
public:
    struct AdvanceItem : Elements {
        RewardRow reward{*this, "reward"};
        EL(Label, levelsText);
        Group<PackButton> buyBtn{*this, "buyBtn"};
        EL(Label, alreadyBuyTips);
    };
    Numbered<AdvanceItem> offer{*this, "offer", 2};
    EL(Label, overflowText);

    void ShowWithParams(int battleId) {
        pass = battleId;
        Show();
    }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        for (int i = 0; i < offer.Count(); i++) {
            offer[i].buyBtn->shippingType = 11;
            offer[i].buyBtn->onPaid = [this, i](const S2C_PaymentSuccessful&) {
                LogManager::LogEventToServer(30049, {"0", std::to_string(pass), std::to_string(i + 1)});
                SeasonPasses::Ask(pass);
                Hide();
            };
        }
        OnReply<S2C_SeasonBattlePass>([this](const S2C_SeasonBattlePass&) { ShowOffers(); });
        OnReply<S2C_Login>([this](const S2C_Login&) { ShowOffers(); });
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        ShowOffers();
    }

private:
    static int LevelsIn(const GiftpackConfigRow& pack, int material) {
        const auto place = static_cast<size_t>(std::ranges::find(pack.Type, material) - pack.Type.begin());
        return place < pack.Num.size() ? pack.Num[place] : 0;
    }

    void ShowOffers() {
        const auto* row = SeasonBattlePassConfig::Instance->TryGet(pass);
        for (int i = 0; i < offer.Count(); i++) offer[i].SetActive(row);
        if (!row) return;
        const bool isBought = SeasonSystemUtils::GetBattlePassDataById(pass).battlePassBuyType != 0;
        const auto overflow = UIUtils::FindGoods(row->OverFlowRewardType.at(1), "");
        overflowText->text =
            Utils::FormatTerm("满级后再得", SeasonSystemUtils::ExpOfLevel() * row->OverFlowLevel.at(1),
                              overflow ? overflow->name : "", row->OverFlowRewardNum.at(1));
        for (int i = 0; i < offer.Count(); i++) {
            const auto& pack =
                *GiftpackConfig::Instance->Get(row->AdvancedBPGiftpackID.at(static_cast<size_t>(i)));
            AdvanceItem& item = offer[i];
            const int levels = LevelsIn(pack, row->LevelMaterial);
            item.reward.ShowForSale(RewardsWith(*row, pack, levels));
            item.levelsText->SetActive(levels > 0);
            item.levelsText->text =
                Utils::FormatTerm("点战令经验可提升级", levels * SeasonSystemUtils::ExpOfLevel(), levels);
            item.buyBtn->Root()->SetActive(!isBought);
            item.buyBtn->Show(pack.ID);
            item.alreadyBuyTips->SetActive(isBought);
        }
    }

    std::vector<Reward> RewardsWith(const SeasonBattlePassConfigRow& row, const GiftpackConfigRow& pack,
                                    int levels) const {
        std::vector<Reward> all;
        auto add = [&](const std::vector<Reward>& more) { all.insert(all.end(), more.begin(), more.end()); };
        const auto rows = SeasonSystemUtils::GetBattlePassRewardRowsById(pass);
        for (const auto* level : rows) add(RewardsOf(level->PayType, level->PayConfig, level->PayNum));
        add(RewardsOf(pack.Type, pack.Config, pack.Num));
        std::erase_if(all, [&](const Reward& reward) { return reward.type == row.LevelMaterial; });

        // Experience beyond the last level also brings rewards, at once.
        const S2C_SeasonBattlePass& state = SeasonSystemUtils::GetBattlePassDataById(pass);
        const int beyond = state.battlePassLevel + levels - static_cast<int>(rows.size());
        const int needed = SeasonSystemUtils::ExpOfLevel();
        const int64_t portions = beyond < 0 ? 0
                                            : (state.battlePassExp + int64_t{needed} * beyond) /
                                                  (int64_t{needed} * row.OverFlowLevel.at(1));
        const auto overflow =
            RewardsOf(row.OverFlowRewardType, row.OverFlowRewardConfig, row.OverFlowRewardNum);
        if (portions > 0 && overflow.size() > 1)
            add({{overflow[1].type, overflow[1].config, overflow[1].num * static_cast<int>(portions)}});

        all = SumOf(all);
        std::ranges::stable_sort(all, std::greater(), [](const Reward& reward) {
            const auto goods = UIUtils::FindGoods(reward.type, reward.config);
            return goods ? goods->rarity : 0;
        });
        return all;
    }

    int pass = 0;
};

static const auto registered = PanelClass<SeasonBattlePassAdvanceNotification>().Sample(1);

}  // namespace vobrk
