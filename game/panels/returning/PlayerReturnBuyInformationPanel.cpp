#include "game/panels/returning/PlayerReturnBuyInformationPanel.h"

#include <algorithm>

#include "game/config/tables/Settings.h"
#include "game/panels/returning/ReturnPass.h"
#include "game/protocol/messages/PlayerReturnMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

const PanelClass<PlayerReturnBuyInformationPanel> registered;

// Everything on the second track, the largest amounts first.
std::vector<Reward> SpecialItems() {
    std::vector<Reward> all;
    for (const TrackLevel& level : ReturnPass::Levels())
        all.insert(all.end(), level.paid.begin(), level.paid.end());
    std::vector<Reward> sums = SumOf(all);
    std::ranges::stable_sort(sums, std::ranges::greater(), &Reward::num);
    return sums;
}

}  // namespace

void PlayerReturnBuyInformationPanel::Awake() {
    BaseUIPanel::Awake();
    specialBuyBtn->onPaid = [this](auto&) {
        Send(C2S_PlayerReturnBattlePass());
        Hide();
    };
}

void PlayerReturnBuyInformationPanel::OnShow() {
    BaseUIPanel::OnShow();
    specialItem.Fill(SpecialItems(), [](SpecialItem& item, const Reward& reward, int index) {
        item.icon->InitGoodsItem({reward.type, reward.config, reward.num, index});
        item.icon->numTxt->SetActive(false);  // the number is behind the name
        UIUtils::SetItemName(reward.config, reward.type, *item.text);
        item.text->text += Text(" x{0}", reward.num);
    });
    specialBuyBtn->Show(BaseSettingConfig::Instance->Get("PlayerReturnBattlePassGiftID")->Value1,
                        !ReturnPass::IsBought());
}

}  // namespace vobrk
