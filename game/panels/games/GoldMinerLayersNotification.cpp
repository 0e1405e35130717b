#include <algorithm>

#include "game/core/TextUtils.h"
#include "game/panels/games/BigFinds.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIPositions.h"

namespace vobrk {

std::vector<BigFind::Find> BigFind::Of(const WeeklyGoldMinerConfigRow& layer) {
    const auto count = static_cast<size_t>(std::ranges::find(layer.OreType, -1) - layer.OreType.begin());
    const auto rewards = RewardsOf(layer.RewardType, layer.RewardConfig, layer.RewardNum);
    std::vector<Find> finds;
    for (size_t i = 0; i < std::min(count, rewards.size()); i++)
        finds.push_back({rewards[i], i < layer.BigRewardRarity.size() ? layer.BigRewardRarity[i] : 0});
    return finds;
}

void BigFind::Show(const Find& find, bool isFound) {
    goodsItem->InitGoodsItem(
        {find.reward.type, find.reward.config, find.reward.num, 0,
         Text("NewWeeklyActivityNotification/NewActivityUI_rewardItemBar_{0}", find.rarity)});
    RewardRow::ShowState(*goodsItem, isFound ? RewardState::Taken : RewardState::Short);
}

// The big finds of ten layers.
class GoldMinerLayersNotification : public BaseUIPanel {
public:
    struct Layer : Elements {
        EL(Label, levelText);
        Rows<BigFind> rewardItem{*this, "rewardItem"};
    };
    EL(ScrollRect, levelRewardScrollRect);
    Rows<Layer> levelRewardObj{*this, "levelRewardObj"};
    EL(Button, closeBtn);

    void ShowWithParams(int current) {
        Show();
        constexpr int shown = 10;
        const int first = (std::max(1, current) - 1) / shown * shown + 1;
        std::vector<const WeeklyGoldMinerConfigRow*> layers;
        for (int level = first; level < first + shown; level++)
            if (const auto* row = WeeklyGoldMinerConfig::Instance->TryGet(level)) layers.push_back(row);
        levelRewardObj.Fill(layers, [current](Layer& item, const WeeklyGoldMinerConfigRow* row, int) {
            item.Root()->GetComponent<Widget>()->SetSprite(
                Text("NewWeeklyActivityNotification/NewActivityUI_rewardBar_small{0}",
                     row->Level == current ? "Light" : ""));
            item.levelText->text = Utils::FormatTerm("第{0}层", row->Level);
            item.rewardItem.Fill(BigFind::Of(*row),
                                 [](BigFind& one, const BigFind::Find& find, int) { one.Show(find); });
        });
        After(0.3, [this, place = current - first] {
            Utils::ScrollToItem(*levelRewardScrollRect, std::max(0, place), 0.5f);
        });
    }
};

static const auto registered = PanelClass<GoldMinerLayersNotification>().Sample(1);

}  // namespace vobrk
