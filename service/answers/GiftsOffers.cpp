// Packs that are offered for some days once the account has a certain rank. They are sold in their order, and
// can't be bought later.
#include <algorithm>

#include "game/config/tables/GiftPacks.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/OrderMessages.h"
#include "service/Goods.h"
#include "service/kit/Answer.h"
#include "service/kit/Calendar.h"
#include "service/kit/Claims.h"
#include "service/kit/Packs.h"

namespace vobrk {

namespace {

using Offer = GiftPackRecommendConfigRow;

enum Kind { InOrder = 1, One, Chain };
constexpr int64_t day = 86'400'000;

std::string NameOf(const Offer& offer) { return "offer " + std::to_string(offer.ID); }
std::string GiftsOf(const Offer& offer) { return NameOf(offer) + " gifts"; }

const Offer* OfferOf(int pack) {
    for (const Offer& offer : GiftPackRecommendConfig::Instance->rowList()) {
        if (std::ranges::count(offer.GiftpackID, pack) > 0) return &offer;
    }
    return nullptr;
}

// 0 until it has begun.
int64_t EndOf(Service& service, const std::string& uid, const Offer& offer) {
    const int64_t begin = Periods::Number(service, uid, NameOf(offer), Periods::Ever);
    return begin == 0 ? 0 : begin + offer.LiveTime * day;
}
bool IsLive(Service& service, const std::string& uid, const Offer& offer) {
    return service.Now() < EndOf(service, uid, offer);
}

void Begin(Service& service, const std::string& uid) {
    const int rank = service.profiles.Of(uid).hunterLevel;
    for (const Offer& offer : GiftPackRecommendConfig::Instance->rowList()) {
        if (rank >= offer.PushLevel && EndOf(service, uid, offer) == 0)
            Periods::SetNumber(service, uid, NameOf(offer), Periods::Ever, service.Now());
    }
}

int Bought(Service& service, const std::string& uid, const Offer& offer) {
    int count = 0;
    while (count < std::ssize(offer.GiftpackID) &&
           Packs::Left(service, uid, offer.GiftpackID[static_cast<size_t>(count)]) == 0)
        count++;
    return count;
}

S2C_RecommendGift OffersOf(Service& service, const std::string& uid) {
    S2C_RecommendGift offers;
    offers.rtCode = ApiMessage::Success;
    for (const Offer& offer : GiftPackRecommendConfig::Instance->rowList()) {
        if (!IsLive(service, uid, offer)) continue;
        offers.pages.push_back(offer.ID);
        offers.liveTime.push_back(EndOf(service, uid, offer) / 1000);
        offers.paidIndex.push_back(Bought(service, uid, offer));
        if (offer.GiftpackType != Chain || !offers.freeGiftStatesArray.empty()) continue;
        const int count = static_cast<int>(offer.FreeGiftpack.size());
        CommonStatesData& gifts = offers.freeGiftStatesArray.emplace_back();
        for (int state : Claims::States(service, uid, GiftsOf(offer), count, count))
            gifts.states.push_back(state == Claims::Taken);
    }
    return offers;
}

void OnRecommendGift(Service& service, Session& session, const C2S_RecommendGift&) {
    S2C_RecommendGift reply;
    Answer(service, session, reply, [&] {
        Begin(service, session.uid);
        reply = OffersOf(service, session.uid);
    });
}

void OnRecommendGiftFree(Service& service, Session& session, const C2S_RecommendGiftFree& request) {
    S2C_OpenBox reply;
    if (Answer(service, session, reply, [&] {
            const Offer* offer = GiftPackRecommendConfig::Instance->TryGet(request.page);
            if (!offer) throw Refused{ApiMessage::WrongRequest};
            const auto next = static_cast<size_t>(Bought(service, session.uid, *offer));
            if (next >= offer->GiftpackID.size()) throw Refused{ApiMessage::WrongRequest};
            reply = Packs::TakeFree(service, session.uid, offer->GiftpackID[next]);
        }))
        Goods::TellBalances(service, session, reply);
}

// Several packs of a chain may have the same gift.
S2C_OpenBox TakeGift(Service& service, const std::string& uid, int box) {
    for (const Offer& offer : GiftPackRecommendConfig::Instance->rowList()) {
        if (!IsLive(service, uid, offer)) continue;
        const int count = static_cast<int>(offer.FreeGiftpack.size());
        const auto states = Claims::States(service, uid, GiftsOf(offer), count, count);
        for (int place = 0; place < count; place++) {
            if (offer.FreeGiftpack[static_cast<size_t>(place)] != box ||
                states[static_cast<size_t>(place)] != Claims::Ready)
                continue;
            Claims::Take(service, uid, GiftsOf(offer), place, count);
            return Goods::Open(service, uid, box);
        }
    }
    throw Refused{ApiMessage::WrongRequest};
}

void OnGetChainGift(Service& service, Session& session, const C2S_GetChainGiftPackRewardForFree& request) {
    S2C_OpenBox reply;
    if (Answer(service, session, reply, [&] { reply = TakeGift(service, session.uid, request.giftPackId); }))
        Goods::TellBalances(service, session, reply);
    Tell(session, OffersOf(service, session.uid));
}

const MessageHandler recommendGift(&OnRecommendGift), recommendGiftFree(&OnRecommendGiftFree),
    getChainGift(&OnGetChainGift);

bool IsNext(Service& service, const std::string& uid, const GiftpackConfigRow& pack) {
    const Offer& offer = *OfferOf(pack.ID);
    if (!IsLive(service, uid, offer)) throw Refused{ApiMessage::NotOpen};
    const auto next = static_cast<size_t>(Bought(service, uid, offer));
    return next < offer.GiftpackID.size() && offer.GiftpackID[next] == pack.ID;
}

// A gift that the buyer hasn't taken. Once its pack is sold out, it can't be taken any more, so it comes by
// itself.
S2C_OpenBox GiftLeft(Service& service, const std::string& uid, const GiftpackConfigRow& pack) {
    const Offer& offer = *OfferOf(pack.ID);
    const auto place =
        static_cast<size_t>(std::ranges::find(offer.GiftpackID, pack.ID) - offer.GiftpackID.begin());
    const int count = static_cast<int>(offer.FreeGiftpack.size());
    if (place >= offer.FreeGiftpack.size() || Packs::Left(service, uid, pack.ID) != 0 ||
        Claims::States(service, uid, GiftsOf(offer), count, count)[place] != Claims::Ready)
        return {};
    Claims::Take(service, uid, GiftsOf(offer), static_cast<int>(place), count);
    return Goods::Open(service, uid, offer.FreeGiftpack[place]);
}

const Packs::PackRule offers({.isAbout = [](auto& pack) { return OfferOf(pack.ID) != nullptr; },
                              .besides = &GiftLeft,
                              .isNext = &IsNext});

// Each poster is shown for some days only. On the first day no poster keeps players from the town.
const LoginPart posters([](Service& service, const std::string& uid, S2C_Login& login) {
    const int today = Calendar::DayOf(service, uid);
    if (today == 1) return;
    if (today <= 7 && login.hunterLevel > 1) login.loginPosterID.push_back("Gift1");
    for (const Offer& offer : GiftPackRecommendConfig::Instance->rowList()) {
        if (offer.GiftpackType == InOrder && IsLive(service, uid, offer) &&
            Bought(service, uid, offer) < std::ssize(offer.GiftpackID))
            login.loginPosterID.push_back("Gift8");
    }
    if (today <= 3) login.loginPosterID.push_back("NewSevenDayPost");  // its book is open for a week
    if (today >= 3 && today <= 9) login.loginPosterID.push_back("NamePost");
    if (today >= 8 && today <= 10) login.loginPosterID.push_back("Gift9");
});

}  // namespace

}  // namespace vobrk
