#include "game/panels/season/SeasonShopPanel.h"

#include "engine/base/Kinds.h"
#include "game/core/TextUtils.h"
#include "game/panels/season/SeasonSystemUtils.h"
#include "game/panels/shop/NewStoreItemInfoNotification.h"
#include "game/protocol/messages/SeasonTalentMessages.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<SeasonShopPanel> registered;

void OnBuyBtnClick(const ShopData& slot, bool isForHolders) {
    if (slot.canBuyCount < 1) return;
    if (isForHolders && !SeasonSystemUtils::Season().isHavePrivilegeCard)
        return Toast("购买特权卡后可以购买");
    UIPanelManager::ShowPanel<NewStoreItemInfoNotification>(slot);
    UIPanelManager::GetPanel<NewStoreItemInfoNotification>()->Sells<S2C_SeasonShopBuy>([id = slot.id] {
        C2S_SeasonShopBuy request;
        request.id = id;
        request.curServerTime = SeasonSystemUtils::Season().shopList.curServerTime;
        return std::optional(request);
    });
}

}  // namespace

void SeasonShopPanel::Awake() {
    BaseSubPanel::Awake();
    OnReply<S2C_SeasonShopList>([this](auto&) { UpdateView(); });
    OnReply<S2C_SeasonShopBuy>([this](auto&) { UpdateView(); });
}

void SeasonShopPanel::OnShow() {
    BaseSubPanel::OnShow();
    UpdateView();
    Send(C2S_SeasonShopList());
}

void SeasonShopPanel::UpdateView() {
    auto slots = SeasonSystemUtils::Season().shopList.shopDataArray;
    std::erase_if(slots, [](const ShopData& slot) {
        return slot.id == TreasureBox || !SeasonBattlePassShopConfig::Instance->TryGet(slot.id);
    });
    item.Fill(slots, [this](Item& ware, const ShopData& slot, int) { ShowItem(ware, slot); });
}

void SeasonShopPanel::ShowItem(Item& ware, const ShopData& slot) {
    const auto* row = SeasonBattlePassShopConfig::Instance->Get(slot.id);
    const bool isForHolders = row->IsVIP == 1, isLeft = slot.canBuyCount > 0;
    ware.Show({slot.type, slot.config, slot.num}, slot.costType, slot.costNum, isLeft,
              isLeft ? Text("{0}/{1}", slot.canBuyCount, row->PurchaseLimit) : "");
    if (!isLeft && row->CostNum < 1) ware.overText->text = Utils::GetTranslationSafely("已领取");
    ware.vipImg->SetActive(isForHolders);
    ware.redImg->SetActive(isLeft && row->CostNum < 1 &&
                           (!isForHolders || SeasonSystemUtils::Season().isHavePrivilegeCard));
    ware.refreshText->SetActive(row->RefreshTime > 0);
    ware.refreshText->text = Utils::GetTranslationSafely(row->RefreshTime == 1 ? "每日补货" : "每周补货");
    ware.buyBtn->SetClick([slot, isForHolders] { OnBuyBtnClick(slot, isForHolders); });
}

}  // namespace vobrk
