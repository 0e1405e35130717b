// Orders of packs: for vouchers that the game gives, or through a channel that takes money.
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/ShopMessages.h"
#include "service/Goods.h"
#include "service/kit/Answer.h"
#include "service/kit/ListGoods.h"
#include "service/kit/Packs.h"

namespace vobrk {

namespace {

void OnPlaceAnOrder(Service& service, Session& session, const C2S_PlaceAnOrder& request) {
    S2C_PlaceAnOrder reply;
    Answer(service, session, reply, [&] {
        reply.orderNumber = Packs::Order(service, session.uid, request.gifpackID, request.gifpackNum);
    });
}

// If the player has asked for it, a refusal is told, too.
void Deliver(Service& service, const Session& session, bool hasAsked,
             const std::function<S2C_OpenBox()>& give) {
    S2C_OpenBox given;
    S2C_PaymentSuccessful reply;
    reply.rtCode = service.Step([&] { given = give(); });
    const bool isDone = reply.rtCode == ApiMessage::Success;
    if (!isDone && !hasAsked) return;
    if (isDone) ListGoods(given, reply);
    reply.giftpackArray = Packs::Of(service, session.uid);
    Tell(session, reply);
    if (isDone) Goods::TellBalances(service, session, given);
}

void OnPaymentSuccessful(Service& service, Session& session, const C2S_PaymentSuccessful& request) {
    Deliver(service, session, true,
            [&] { return Packs::Deliver(service, session.uid, request.orderNumber); });
}

void OnGiftVouchersExchange(Service& service, Session& session, const C2S_GiftVouchersExchange& request) {
    Deliver(service, session, true,
            [&] { return Packs::BuyWithVouchers(service, session.uid, request.id, request.num); });
}

const MessageHandler placeAnOrder(&OnPlaceAnOrder), paymentSuccessful(&OnPaymentSuccessful),
    giftVouchersExchange(&OnGiftVouchersExchange);

// The game may have been closed before it heard that its order was paid, and then it no longer knows the
// number. Or the channel may take longer than the game keeps asking.
const ClockHearer paidOrders([](Service& service, Session& session) {
    for (const std::string& order : Packs::Undelivered(service, session.uid))
        Deliver(service, session, false, [&] { return Packs::Deliver(service, session.uid, order); });
});

const LoginPart packs([](Service& service, const std::string& uid, S2C_Login& login) {
    login.giftpackArray = Packs::Of(service, uid);
});

}  // namespace

}  // namespace vobrk
