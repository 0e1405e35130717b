#pragma once
#include <vector>

#include "game/config/tables/GiftPacks.h"
#include "game/protocol/messages/OrderMessages.h"

// Finds gift packs in the account's lists. Each answer replaces the lists, so keep ids and look again.
namespace vobrk::AccountPacks {

const S2C_GiftPackData* Find(int pack);
const S2C_GiftRefreshView* SlotOf(int pack);  // the slot that has it now

// Packs that are offered for some days.
enum OfferKind { InOrder = 1, One, Chain };  // the numbers of GiftPackRecommendConfig
struct Offer {
    const GiftPackRecommendConfigRow* row;
    int64_t end;  // Unix time
    int next;     // place of the first pack that isn't taken yet
    bool IsOver() const;
};
std::vector<Offer> OffersNow(int kind);
void AskForOffers();
const Offer* FindOffer(const std::vector<Offer>& offers, int id);

// IsOnOffer says whether a pack belongs to an offer, even to one that isn't running. Such a pack is sold only
// while its offer runs; otherwise its EndOfOffer is 0.
bool IsOnOffer(int pack);
int64_t EndOfOffer(int pack);
bool IsLocked(int pack);  // the pack before it must be bought first

}  // namespace vobrk::AccountPacks
