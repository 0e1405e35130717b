// Weapons and potions that players make in the town for their next run. The account has them once they are
// paid for, until a run begins that takes them along (HeldCosts.h).
#include "game/config/Forging.h"
#include "engine/base/Log.h"
#include "game/config/tables/Materials.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "game/protocol/messages/RunMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "game/run/loadouts/WeaponSerialize.h"
#include "service/Goods.h"
#include "service/kit/Answer.h"
#include "service/kit/Deeds.h"

namespace vobrk {

namespace {

void Keep(Service& service, const std::string& uid, const ForgingConfigRow& row) {
    service.profiles.Change(uid, [&](S2C_Login& profile) {
        const bool isPotion = row.WeaponType == Forging::potion;
        const size_t forged = isPotion ? profile.potionSerialize.size()
                                       : NamesOfWeapons(profile.weaponSerialize).value().size();
        if (forged >= (isPotion ? Forging::mostPotions : mostForgedWeapons))
            throw Refused{ApiMessage::WrongRequest};
        if (isPotion) return profile.potionSerialize.push_back(row.ID);
        profile.weaponSerialize = WithForgedWeapons(profile.weaponSerialize, row.ID + "^");
    });
}

void OnForging(Service& service, Session& session, const C2S_Forging& request) {
    const auto* row = ForgingConfig::Instance->TryGet(request.ForgingItemId);
    const bool isSpecial = request.ForgingType != 0;
    S2C_Forging reply;
    reply.ForgingItemId = request.ForgingItemId;
    const bool isDone = Answer(service, session, reply, [&] {
        if (!row || request.ForgingItemNum != 1) throw Refused{ApiMessage::WrongRequest};
        if (service.accounts.Balance(session.uid, row->ForgingDrawingsID) < 1)
            throw Refused{ApiMessage::NotEnough};
        const auto prices = isSpecial ? Goods::Prices(row->MaterialTypeSpecial, row->MaterialNumSpecial)
                                      : Goods::Prices(row->MaterialType, row->MaterialNum);
        if (prices.empty()) throw Refused{ApiMessage::WrongRequest};
        for (auto [material, amount] : prices) Goods::Pay(service, session.uid, material, amount);
        Keep(service, session.uid, *row);
        Deeds::Note(service, session.uid,
                    row->WeaponType == Forging::potion ? Deeds::Deed::Brewed : Deeds::Deed::Forged);
    });
    if (!isDone) return;
    // Clients charge for the kind of recipe that they asked for last, which may be the other one.
    std::vector<int> materials = row->MaterialType;
    materials.insert(materials.end(), row->MaterialTypeSpecial.begin(), row->MaterialTypeSpecial.end());
    Goods::TellBalances(service, session, materials);
}

// Notes in which hand the player carries each weapon. That can't add or remove any.
void OnWeapons(Service& service, Session& session, const C2S_PlayerWeaponSerialize& carried) {
    constexpr size_t longest = 1000;
    const std::string text = carried.weaponSerialize;
    const bool isGiven =
        text.size() <= longest && AreSameWeapons(text, service.profiles.Of(session.uid).weaponSerialize);
    if (!isGiven) return Log::Warning("{0} carries other weapons than were forged", session.uid);
    service.Step([&] {
        service.profiles.Change(session.uid, [&](S2C_Login& profile) { profile.weaponSerialize = text; });
    });
}

// Nothing to do: the account got the potion when it was paid for.
void OnPotion(Service&, Session&, const C2S_PlayerPotionSerialize&) {}

const MessageHandler forging(&OnForging), weapons(&OnWeapons), potion(&OnPotion);

}  // namespace

}  // namespace vobrk
