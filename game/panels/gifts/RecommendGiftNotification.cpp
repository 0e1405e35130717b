/*
 * Pages through the offers whose packs have to be taken in order. A pack is taken, open or locked
 * depending on how its place compares with offer.next. The offers are not kept here but read anew
 * through Offers() for each drawing, so `page` is just an index that may have gone stale. Claims,
 * countdowns and reconnects ask for fresh offers, and OnRecommendGift then redraws the panel or
 * hides it.
 */
#include "game/panels/gifts/RecommendGiftNotification.h"

#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/panels/gifts/AccountPacks.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPositions.h"

namespace vobrk {

namespace {

const PanelClass<RecommendGiftNotification> registered;

using AccountPacks::Offer;
using Utils::GetTranslationSafely;

std::vector<Offer> Offers() { return AccountPacks::OffersNow(AccountPacks::InOrder); }

// A place outside the offer is not free, which also covers an offer whose `next` has passed the
// last pack.
bool IsFree(const Offer& offer, int place) {
    if (place < 0 || place >= std::ssize(offer.row->GiftpackID)) return false;
    const auto* pack = GiftpackConfig::Instance->TryGet(offer.row->GiftpackID[static_cast<size_t>(place)]);
    return pack && pack->Price == 0;
}
bool HasGift(const Offer& offer) { return IsFree(offer, offer.next); }

}  // namespace

void RecommendGiftNotification::Awake() {
    BaseUIPanel::Awake();
    leftBtn->SetClick([this] { ShowPage(page - 1); });
    rightBtn->SetClick([this] { ShowPage(page + 1); });
    OnReply<S2C_OpenBox>([](const S2C_OpenBox& reply) {
        // Claiming a free pack moves the offer on, so its new state has to be fetched before the
        // next pack can open.
        if (reply.rtCode == ApiMessage::Success) AccountPacks::AskForOffers();
    });
    AddListener(EventName::UserDataEvent::OnRecommendGift,
                On(this, &RecommendGiftNotification::OnRecommendGift));
}

void RecommendGiftNotification::Show() {
    if (!Offers().empty()) BaseUIPanel::Show();
}

void RecommendGiftNotification::OnShow() {
    BaseUIPanel::OnShow();
    OnRecommendGift();
}

// The answer to a purchase may be lost.
void RecommendGiftNotification::UpdateByReconnect() { AccountPacks::AskForOffers(); }

void RecommendGiftNotification::OnRecommendGift() { Offers().empty() ? Hide() : ShowPage(page); }

void RecommendGiftNotification::ShowPage(int newPage) {
    const std::vector<Offer> offers = Offers();
    const int count = static_cast<int>(offers.size());
    if (count == 0) return;
    // The list may have become shorter since the last drawing. With three offers, a page of 3 or
    // -1 goes back to 0.
    page = newPage >= 0 && newPage < count ? newPage : 0;
    const Offer& offer = offers[static_cast<size_t>(page)];
    bGImg->SetSprite(offer.row->BGPath);
    titleText->text = offer.row->Translate(offer.row->IconName_TxLocalize);
    remainTimeTxt->SetEnd(offer.end, &AccountPacks::AskForOffers);
    leftBtn->SetActive(page > 0);
    rightBtn->SetActive(page + 1 < count);
    // The dot on an arrow tells of the neighbouring page alone. The range test stands first
    // because it guards the index.
    leftRedDotImg->SetActive(page > 0 && HasGift(offers[static_cast<size_t>(page) - 1]));
    rightRedDotImg->SetActive(page + 1 < count && HasGift(offers[static_cast<size_t>(page) + 1]));
    // The values don't matter, just their number: one dot for each offer, and none if there is a
    // single page.
    std::vector<int> dots(count > 1 ? offers.size() : 0);
    pagePoint.Fill(dots, [this](Dot& dot, int, int place) { dot.lit->SetActive(place == page); });
    giftSlotItem.Fill(offer.row->GiftpackID,
                      [&](GiftpackItem& slot, int, int place) { ShowPack(slot, offer, place); });
    constexpr int inView = 3;
    // How many packs can be scrolled past, and at least 1 so that the division below works. With 7
    // packs it is 4: `next` at 2 scrolls halfway, and from 4 on the view stays at its end.
    const int most = std::max(1, static_cast<int>(offer.row->GiftpackID.size()) - inView);
    scrollView->SetNormalizedPosition(
        {std::min(1.0f, static_cast<float>(offer.next) / static_cast<float>(most)), 1});
}

void RecommendGiftNotification::ShowPack(GiftpackItem& slot, const Offer& offer, int place) {
    const int pack = offer.row->GiftpackID[static_cast<size_t>(place)], id = offer.row->ID;
    const auto& row = *GiftpackConfig::Instance->Get(pack);
    // With `next` at 2, places 0 and 1 are taken, 2 is open, and 3 and later are locked.
    const bool isTaken = place<offer.next, isLocked = place> offer.next, isFree = IsFree(offer, place);
    slot.nameText->text = row.Translate(row.Name_TxLocalize);
    slot.bGImg->SetSprite(isFree ? "Panels/card_3" : "Panels/card_1");
    slot.goodsItem.Show(RewardsOf(row.Type, row.Config, row.Num),
                        isTaken ? RewardState::Taken : RewardState::Short);
    slot.linkIcon->SetActive(place + 1 < std::ssize(offer.row->GiftpackID));
    slot.lockImg->SetActive(isLocked);
    slot.lockImg->SetClick([] { Toast("请先解锁前置礼包"); });
    slot.redDotImg->SetActive(isFree && place == offer.next);

    slot.getBtn->SetActive(isFree && !isTaken);
    // Keeps the numbers and not `offer`, which belongs to a local list of ShowPage and is gone
    // when the button is pressed.
    slot.getBtn->SetClick([this, id, place] {
        C2S_RecommendGiftFree request;
        request.page = id;
        claim.Ask<S2C_OpenBox>(request);
        Report(id, place);
    });
    slot.buyBtn->SetActive(!isFree && !isTaken);
    if (isFree) return;
    slot.buyBtn->shippingType = 2;
    slot.buyBtn->Show(pack);
    slot.buyBtn->onPaid = [this, id, place](auto&) { Report(id, place); };
}

// Looks the pack up again, so the button handlers need to keep just two numbers. A free pack is
// reported when it is asked for, a bought one once it is paid.
void RecommendGiftNotification::Report(int offer, int place) const {
    const auto& row = *GiftPackRecommendConfig::Instance->Get(offer);
    const int pack = row.GiftpackID[static_cast<size_t>(place)];
    LogManager::LogEventToServer(30030, {"0", std::to_string(pack), std::to_string(place),
                                         std::to_string(GiftpackConfig::Instance->Get(pack)->Price)});
}

}  // namespace vobrk
