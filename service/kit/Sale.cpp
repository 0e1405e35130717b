#include "service/kit/Sale.h"

#include <algorithm>

#include "game/protocol/ApiMessage.h"

namespace vobrk::Sale {

namespace {

constexpr int mostAtOnce = 10000;

}  // namespace

int Left(Service& service, const std::string& uid, const Offer& offer) {
    if (offer.limit <= 0) return -1;
    const int64_t bought = Periods::Number(service, uid, offer.name, offer.period);
    return static_cast<int>(std::max<int64_t>(0, offer.limit - bought));
}

S2C_OpenBox Buy(Service& service, const std::string& uid, const Offer& offer, int count) {
    if (count < 1 || count > mostAtOnce) throw Refused{ApiMessage::WrongRequest};
    if (offer.limit > 0 && count > Left(service, uid, offer)) throw Refused{ApiMessage::NoneLeft};
    for (const Goods::Good& good : offer.goods) {
        if (Goods::IsOwned(service, uid, good.type, good.config)) throw Refused{ApiMessage::NoneLeft};
    }
    for (auto [material, amount] : offer.prices) {
        const int64_t price = int64_t{amount} * count;
        if (price > INT32_MAX) throw Refused{ApiMessage::NotEnough};
        Goods::Pay(service, uid, material, static_cast<int>(price));
    }
    if (offer.limit > 0) Periods::Add(service, uid, offer.name, offer.period, count);
    return Goods::Give(service, uid, offer.goods, count);
}

void TellBalances(Service& service, const Session& session, const Offer& offer) {
    S2C_OpenBox changed;
    for (auto [material, amount] : offer.prices) Goods::Add(changed, material, "", -amount);
    for (auto& [type, config, num] : offer.goods) Goods::Add(changed, type, config, num);
    Goods::TellBalances(service, session, changed);
}

}  // namespace vobrk::Sale
