/*
 * Shows one offered pack at a time and remembers it by its config id, not by its place. When the
 * list of offers changes, the same offer therefore stays in view, or the first one takes over if
 * it is gone. Turn just changes `offer`, and UpdateView does the drawing for opening, turning,
 * purchases and new offers alike.
 */
#include "game/panels/gifts/RecommendSingleGiftNotification.h"

#include "game/account/UserDataManager.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/panels/gifts/AccountPacks.h"
#include "game/panels/kit/GiftPack.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

const PanelClass<RecommendSingleGiftNotification> registered;

std::vector<AccountPacks::Offer> SingleOffers() { return AccountPacks::OffersNow(AccountPacks::One); }

}  // namespace

void RecommendSingleGiftNotification::Awake() {
    BaseUIPanel::Awake();
    leftBtn->SetClick([this] { Turn(-1); });
    rightBtn->SetClick([this] { Turn(1); });
    buyBtn->shippingType = 1;
    buyBtn->onPaid = [this](auto&) { UpdateView(); };
    AddListener(EventName::UserDataEvent::OnRecommendGift,
                On(this, &RecommendSingleGiftNotification::UpdateView));
}

void RecommendSingleGiftNotification::Show() {
    if (!SingleOffers().empty()) BaseUIPanel::Show();
}

void RecommendSingleGiftNotification::OnShow() {
    BaseUIPanel::OnShow();
    UpdateView();
}

// The answer to a purchase may be lost.
void RecommendSingleGiftNotification::UpdateByReconnect() { AccountPacks::AskForOffers(); }

void RecommendSingleGiftNotification::Turn(int by) {
    const auto offers = SingleOffers();
    const auto* shown = AccountPacks::FindOffer(offers, offer);
    // The offer may have ended since it was drawn. UpdateView then falls back to the first one,
    // and no step is made.
    if (!shown) return UpdateView();
    // `shown` points into `offers`, so the difference is its index. From place 1 a step of 1 gives
    // 2, and a step past either end is ignored.
    const auto place = shown - offers.data() + by;
    if (place < 0 || place >= std::ssize(offers)) return;
    offer = offers[static_cast<size_t>(place)].row->ID;
    UpdateView();
}

void RecommendSingleGiftNotification::UpdateView() {
    const auto offers = SingleOffers();
    if (offers.empty()) return Hide();
    const auto* shown = AccountPacks::FindOffer(offers, offer);
    if (!shown) shown = offers.data();
    const GiftPackRecommendConfigRow& row = *shown->row;
    // Stored again because the fallback above may have picked another offer, and Turn starts from
    // this id.
    offer = row.ID;
    leftBtn->SetActive(shown != &offers.front());
    rightBtn->SetActive(shown != &offers.back());
    bGImg->SetSprite(row.BGPath);
    titleText->text = row.Translate(row.IconName_TxLocalize);
    introduceText->text = row.Translate(row.Introduce_TxLocalize);
    // When the time runs out, new offers are requested, and their event leads back here.
    timeLimitText->SetEnd(shown->end, &AccountPacks::AskForOffers);

    const int id = row.GiftpackID.at(0);
    const auto& pack = *GiftpackConfig::Instance->Get(id);
    discountText->SetActive(!pack.Discount_TxLocalize.empty());
    discountText->text = pack.Discount_TxLocalize + "%";
    goodsItem.Show(RewardsOf(pack.Type, pack.Config, pack.Num));
    // The config describes the pack, but how many are left is known from the account's data alone.
    const S2C_GiftPackData* data = AccountPacks::Find(id);
    if (!data) return Log::Error("礼包信息不存在{0}", id);
    buyLimitText->text = Utils::FormatTerm("限购({0}/{1})", data->lavebuyNum, data->totalbuyNum);
    // A total of 0 hides the line about the limit.
    buyLimitText->SetActive(data->totalbuyNum > 0);
    buyBtn->Show(id, IsLeft(*data));
}

}  // namespace vobrk
