#include "game/panels/gifts/AccountPacks.h"

#include <algorithm>

#include "game/account/Send.h"
#include "game/account/UserDataManager.h"

namespace vobrk::AccountPacks {

namespace {

template <class List, class IsMeant>
auto FindIn(const List& list, IsMeant isMeant) -> decltype(&*list.begin()) {
    const auto found = std::ranges::find_if(list, isMeant);
    return found == list.end() ? nullptr : &*found;
}

bool Holds(const GiftPackRecommendConfigRow& offer, int pack) {
    return std::ranges::count(offer.GiftpackID, pack) > 0;
}

}  // namespace

const S2C_GiftPackData* Find(int pack) {
    return FindIn(UserDataManager::Instance()->giftPackArray,
                  [&](auto& one) { return one.gifpackID == pack; });
}

const S2C_GiftRefreshView* SlotOf(int pack) {
    return FindIn(UserDataManager::Instance()->giftPackRefreshViewArray,
                  [&](auto& slot) { return slot.giftpack.gifpackID == pack; });
}

bool Offer::IsOver() const { return UserDataManager::Instance()->activityTime.CurrentUnixTime() >= end; }

std::vector<Offer> OffersNow(int kind) {
    const S2C_RecommendGift& told = UserDataManager::Instance()->recommendGiftInfo;
    std::vector<Offer> offers;
    for (size_t i = 0; i < std::min(told.pages.size(), told.liveTime.size()); i++) {
        const auto* row = GiftPackRecommendConfig::Instance->TryGet(told.pages[i]);
        const int next = i < told.paidIndex.size() ? told.paidIndex[i] : 0;
        if (row && row->GiftpackType == kind) offers.push_back({row, told.liveTime[i], next});
    }
    return offers;
}

const Offer* FindOffer(const std::vector<Offer>& offers, int id) {
    return FindIn(offers, [&](auto& offer) { return offer.row->ID == id; });
}

bool IsOnOffer(int pack) {
    return FindIn(GiftPackRecommendConfig::Instance->rowList(), [&](auto& row) { return Holds(row, pack); });
}

void AskForOffers() { Send(C2S_RecommendGift()); }

bool IsLocked(int pack) {
    for (const GiftPackRecommendConfigRow& offer : GiftPackRecommendConfig::Instance->rowList()) {
        const auto place = std::ranges::find(offer.GiftpackID, pack);
        if (place == offer.GiftpackID.begin() || place == offer.GiftpackID.end()) continue;
        const S2C_GiftPackData* before = Find(*std::prev(place));
        return before && before->lavebuyNum != 0;
    }
    return false;
}

int64_t EndOfOffer(int pack) {
    for (int kind : {InOrder, One, Chain}) {
        for (const Offer& offer : OffersNow(kind))
            if (Holds(*offer.row, pack) && !offer.IsOver()) return offer.end;
    }
    return 0;
}

}  // namespace vobrk::AccountPacks
