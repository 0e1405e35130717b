// Weapons and potions that players make in the town. The client hands them over.
#include "game/config/tables/Materials.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "service/Goods.h"
#include "service/MessageHandler.h"
#include "service/kit/Deeds.h"

namespace vobrk {

namespace {

void OnForging(Service& service, Session& session, const C2S_Forging& request) {
    const auto* row = ForgingConfig::Instance->TryGet(request.ForgingItemId);
    const bool isSpecial = request.ForgingType != 0;
    S2C_Forging reply;
    reply.ForgingItemId = request.ForgingItemId;
    reply.rtCode = service.Step([&] {
        if (!row || request.ForgingItemNum != 1) throw Refused{wrongRequest};
        if (service.accounts.Balance(session.uid, row->ForgingDrawingsID) < 1)
            throw Refused{Goods::notEnough};
        for (auto [material, amount] : isSpecial
                                           ? Goods::Prices(row->MaterialTypeSpecial, row->MaterialNumSpecial)
                                           : Goods::Prices(row->MaterialType, row->MaterialNum))
            Goods::Pay(service, session.uid, material, amount);
        constexpr int potions = 200;
        Deeds::Note(service, session.uid,
                    row->WeaponType == potions ? Deeds::Deed::Brewed : Deeds::Deed::Forged);
    });
    Tell(session, reply);
}

const MessageHandler forging(&OnForging);

}  // namespace

}  // namespace vobrk
