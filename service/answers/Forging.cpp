// Weapons and potions that players make in the town for their next run. The account has them from the moment
// that they are paid; the town only shows how the player takes them up.
#include <algorithm>
#include <map>

#include "engine/base/Log.h"
#include "game/config/tables/Materials.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "game/run/loadouts/WeaponSerialize.h"
#include "service/Goods.h"
#include "service/MessageHandler.h"
#include "service/kit/Deeds.h"
#include "service/kit/Registered.h"

namespace vobrk {

namespace {

constexpr int potions = 200;  // as a WeaponType

// How many of a weapon have been forged for the next run.
std::string NumberOf(const std::string& weapon) { return "forged " + weapon; }

void Keep(Service& service, const std::string& uid, const ForgingConfigRow& row) {
    constexpr size_t mostPotions = 5;
    if (row.WeaponType != potions)
        service.profiles.SetNumber(uid, NumberOf(row.ID), service.profiles.Number(uid, NumberOf(row.ID)) + 1);
    service.profiles.Change(uid, [&](S2C_Login& profile) {
        if (row.WeaponType != potions) {
            profile.weaponSerialize = WithForgedWeapon(profile.weaponSerialize, row.ID);
        } else if (profile.potionSerialize.size() < mostPotions) {
            profile.potionSerialize.push_back(row.ID);
        } else {
            throw Refused{wrongRequest};
        }
    });
}

void OnForging(Service& service, Session& session, const C2S_Forging& request) {
    const auto* row = ForgingConfig::Instance->TryGet(request.ForgingItemId);
    const bool isSpecial = request.ForgingType != 0;
    S2C_Forging reply;
    reply.ForgingItemId = request.ForgingItemId;
    reply.rtCode = service.Step([&] {
        if (!row || request.ForgingItemNum != 1) throw Refused{wrongRequest};
        if (service.accounts.Balance(session.uid, row->ForgingDrawingsID) < 1)
            throw Refused{Goods::notEnough};
        const auto prices = isSpecial ? Goods::Prices(row->MaterialTypeSpecial, row->MaterialNumSpecial)
                                      : Goods::Prices(row->MaterialType, row->MaterialNum);
        if (prices.empty()) throw Refused{wrongRequest};
        for (auto [material, amount] : prices) Goods::Pay(service, session.uid, material, amount);
        Keep(service, session.uid, *row);
        Deeds::Note(service, session.uid,
                    row->WeaponType == potions ? Deeds::Deed::Brewed : Deeds::Deed::Forged);
    });
    Tell(session, reply);
}

// How the player carries them now. Nobody brings more into a run than was forged for it.
void OnWeapons(Service& service, Session& session, const C2S_PlayerWeaponSerialize& carried) {
    constexpr size_t longest = 1000;
    const std::string text = carried.weaponSerialize;
    const auto names = text.size() > longest ? std::nullopt : NamesOfWeapons(text);
    std::map<std::string, int> counts;
    if (names) {
        for (const std::string& name : *names) counts[name]++;
    }
    const bool isGiven = names && std::ranges::all_of(counts, [&](auto& one) {
                             return one.second <= service.profiles.Number(session.uid, NumberOf(one.first));
                         });
    if (!isGiven) return Log::Warning("{0} carries weapons that nobody forged", session.uid);
    service.Step([&] {
        service.profiles.Change(session.uid, [&](S2C_Login& profile) { profile.weaponSerialize = text; });
    });
}

// It was the account's when it was paid.
void OnPotion(Service&, Session&, const C2S_PlayerPotionSerialize&) {}

const MessageHandler forging(&OnForging), weapons(&OnWeapons), potion(&OnPotion);

// The run has used them up; potions go in LearnFrom.
const RunHearer used([](Service& service, const std::string& uid, const C2S_Count&) {
    for (const ForgingConfigRow& row : ForgingConfig::Instance->rowList()) {
        if (row.WeaponType != potions && service.profiles.Number(uid, NumberOf(row.ID)) > 0)
            service.profiles.SetNumber(uid, NumberOf(row.ID), 0);
    }
    service.profiles.Change(uid, [](S2C_Login& profile) { profile.weaponSerialize = "1^"; });
});

}  // namespace

}  // namespace vobrk
