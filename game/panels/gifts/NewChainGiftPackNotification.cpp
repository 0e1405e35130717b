#include "game/panels/gifts/NewChainGiftPackNotification.h"

#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/panels/gifts/AccountPacks.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Toast.h"

namespace vobrk {

namespace {

const PanelClass<NewChainGiftPackNotification> registered;

std::vector<S2C_GiftPackData> PacksOf(const AccountPacks::Offer& offer) {
    auto packs = UserDataManager::Instance()->giftPackArray;
    std::erase_if(packs,
                  [&](auto& one) { return std::ranges::count(offer.row->GiftpackID, one.gifpackID) == 0; });
    SortForShop(packs);
    return packs;
}

}  // namespace

void NewChainGiftPackNotification::Awake() {
    BaseUIPanel::Awake();
    AddListener(EventName::UserDataEvent::OnRecommendGift,
                On(this, &NewChainGiftPackNotification::UpdateView));
}

void NewChainGiftPackNotification::Show() {
    if (!AccountPacks::OffersNow(AccountPacks::Chain).empty()) BaseUIPanel::Show();
}

void NewChainGiftPackNotification::OnShow() {
    BaseUIPanel::OnShow();
    UpdateView();
    AccountPacks::AskForOffers();
}

void NewChainGiftPackNotification::UpdateView() {
    const auto offers = AccountPacks::OffersNow(AccountPacks::Chain);
    if (offers.empty()) return Hide();
    const AccountPacks::Offer& offer = offers[0];
    bGImg->SetSprite(offer.row->BGPath);
    titleText->text = offer.row->Translate(offer.row->IconName_TxLocalize);
    lessTimeTxt->SetEnd(offer.end, &AccountPacks::AskForOffers);
    giftItem.Fill(PacksOf(offer), [&](GiftItem& card, const S2C_GiftPackData& data, int) {
        card.Show(data, UserDataManager::Instance()->giftPacksToldAt);
        card.buyBtn->onPaid = [this](auto&) { UpdateView(); };
        card.lockImage->SetActive(AccountPacks::IsLocked(data.gifpackID));
        card.lockImage->SetClick([] { Toast("BenefitToast"); });
        ShowGift(card, offer, data);
    });
}

// A player who buys the pack without having taken its gift gets both together.
void NewChainGiftPackNotification::ShowGift(GiftItem& card, const AccountPacks::Offer& offer,
                                            const S2C_GiftPackData& pack) {
    const auto& told = UserDataManager::Instance()->recommendGiftInfo.freeGiftStatesArray;
    const auto place = static_cast<size_t>(std::ranges::find(offer.row->GiftpackID, pack.gifpackID) -
                                           offer.row->GiftpackID.begin());
    const bool isReady = IsLeft(pack) && !told.empty() && place < told[0].states.size() &&
                         told[0].states[place] == 0 && place < offer.row->FreeGiftpack.size();
    card.getFreeRewardBtn->SetActive(isReady);
    if (!isReady) return;
    card.getFreeRewardBtn->SetClick([this, box = offer.row->FreeGiftpack[place]] {
        C2S_GetChainGiftPackRewardForFree request;
        request.giftPackId = box;
        claim.Ask<S2C_RecommendGift>(request);
    });
}

}  // namespace vobrk
