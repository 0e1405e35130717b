// Buying and feeding pets, and taking one along. Its growth counts in battle (Loadout.h).
#include <algorithm>

#include "game/config/GoodsType.h"
#include "game/config/PetGrowth.h"
#include "game/config/tables/Pets.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/PetMessages.h"
#include "service/Goods.h"
#include "service/kit/Answer.h"

namespace vobrk {

namespace {

constexpr int pet = static_cast<int>(GoodsType::Pet);

std::vector<S2C_PetData> PetsOf(Service& service, const std::string& uid) {
    return service.profiles.Of(uid).petdata;
}

S2C_PetData& Owned(S2C_Login& profile, const std::string& id) {
    auto owned = std::ranges::find(profile.petdata, id, &S2C_PetData::petid);
    if (owned == profile.petdata.end() || !PetConfig::Instance->ContainsKey(id))
        throw Refused{ApiMessage::WrongRequest};
    return *owned;
}

void OnUnlock(Service& service, Session& session, const C2S_UnlockPet& request) {
    S2C_UnlockPet reply;
    reply.petId = request.petId;
    Goods::Price price{};
    const bool isDone = Answer(service, session, reply, [&] {
        const auto* row = PetConfig::Instance->TryGet(request.petId);
        if (!row || row->MoneyType < 0 || Goods::IsOwned(service, session.uid, pet, request.petId))
            throw Refused{ApiMessage::WrongRequest};
        price = {row->MoneyType, row->UnlockNeedNum};
        Goods::Pay(service, session.uid, price.material, price.amount);
        Goods::Give(service, session.uid, pet, request.petId, 1);
        reply.petDataArray = PetsOf(service, session.uid);
        reply.moneyData = Goods::MoneyOf(service, session.uid);
    });
    if (isDone) Goods::TellBalances(service, session, std::vector{price.material});
}

void OnUse(Service& service, Session& session, const C2S_UsePet& request) {
    S2C_UsePet reply;
    Answer(service, session, reply, [&] {
        service.profiles.Change(session.uid, [&](S2C_Login& profile) {
            S2C_PetData& chosen = Owned(profile, request.petId);
            if (request.iswear) {
                for (S2C_PetData& one : profile.petdata) one.iswear = false;
            }
            chosen.iswear = request.iswear;
        });
        reply.petDataArray = PetsOf(service, session.uid);
    });
}

// A pet has up to ten levels for each star. The next star needs all of them, and opens one more slot for a
// sigil.
template <class Table>
const typename Table::Row& PriceOf(const std::string& key) {
    const auto* row = Table::Instance->TryGet(key);
    if (!row) throw Refused{ApiMessage::WrongRequest};
    return *row;
}

std::vector<Goods::Price> Raise(S2C_PetData& pet, bool isLevel) {
    using namespace PetGrowth;
    const bool isFull = pet.petlevel >= pet.petstarlevel * levelsOfStar;
    if (isFull == isLevel) throw Refused{ApiMessage::WrongRequest};
    if (isLevel) {
        const auto& row = PriceOf<PetLevelConfig>(pet.petid + std::to_string(pet.petlevel++));
        return Goods::Prices(row.Type, row.Num);
    }
    const auto& row = PriceOf<PetStarLevelConfig>(StarKey(pet.petid, pet.petstarlevel++));
    const auto slot = static_cast<size_t>(pet.petstarlevel - 1);
    if (slot < pet.petgemarray.size()) pet.petgemarray[slot] = std::max(pet.petgemarray[slot], 0);
    return Goods::Prices(row.Type, row.Num);
}

void OnUpgrade(Service& service, Session& session, const C2S_UpgradePet& request) {
    S2C_UpgradePet reply;
    reply.petId = request.petId;
    reply.type = request.type;
    std::vector<int> materials;
    const bool isDone = Answer(service, session, reply, [&] {
        std::vector<Goods::Price> prices;
        service.profiles.Change(session.uid, [&](S2C_Login& profile) {
            prices = Raise(Owned(profile, request.petId), request.type != PetGrowth::Star);
        });
        for (auto [material, amount] : prices) {
            Goods::Pay(service, session.uid, material, amount);
            materials.push_back(material);
            MaterialData& paid = reply.materialData.emplace_back();
            paid.id = material;
            paid.num = -amount;
        }
        reply.petDataArray = PetsOf(service, session.uid);
        reply.moneyData = Goods::MoneyOf(service, session.uid);
    });
    if (isDone) Goods::TellBalances(service, session, materials);
}

const MessageHandler unlock(&OnUnlock), use(&OnUse), upgrade(&OnUpgrade);

}  // namespace

}  // namespace vobrk
