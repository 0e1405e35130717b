#include <algorithm>

#include "game/account/Town.h"
#include "game/account/answers/Answers.h"
#include "game/account/money/Rewards.h"
#include "game/config/tables/Pets.h"
#include "game/protocol/messages/BalanceMessages.h"
#include "game/protocol/messages/PetMessages.h"

namespace vobrk::Answers {

namespace {

template <class Table>
void PayStep(const std::string& pet, int step) {
    if (const auto* price = FindRow<Table>(Text("{0}{1}", pet, step))) Pay(price->Type, price->Num);
}

// The answer has the pets as they are now, so the price is that of the step that led there.
void UpgradePet(UserDataManager& user, const S2C_UpgradePet& reply) {
    auto find = [&] {
        auto pet = std::ranges::find(user.petDataArray, reply.petId, &MyPetData::petid);
        return pet == user.petDataArray.end() ? MyPetData() : *pet;
    };
    const MyPetData before = find();
    user.petDataArray = MyPetData::GetPetDataArray(reply.petDataArray);
    const MyPetData now = find();
    const bool isStar = reply.type == 0;
    if (isStar && now.petstarlevel > before.petstarlevel)
        PayStep<PetStarLevelConfig>(now.petid, now.petstarlevel + 99);
    if (!isStar && now.petlevel > before.petlevel) PayStep<PetLevelConfig>(now.petid, now.petlevel - 1);
    user.SetMoney(reply.moneyData);
}

void Take(const std::vector<MaterialData>& materials) {
    for (const MaterialData& material : materials) Utils::AddOutsideType(material.id, "", material.num);
}

template <class Reply>
void TakeTimes(UserDataManager& user, const Reply& reply) {
    user.magicTime = reply.magicTime;
    user.advancedTime = reply.advancedTime;
    Mark("LobbyUI_Sigil");
}

void HearPets() {
    OnSuccess<S2C_UpgradePet>([](auto& user, auto& reply) { UpgradePet(user, reply); });
    OnSuccess<S2C_UsePet>([](auto& user, auto& reply) {
        user.petDataArray = MyPetData::GetPetDataArray(reply.petDataArray);
        Town::Instance().RecreatePlayer();
    });
    OnSuccess<S2C_UnlockPet>([](auto& user, auto& reply) {
        user.petDataArray = MyPetData::GetPetDataArray(reply.petDataArray);
        user.SetMoney(reply.moneyData);
    });
    OnSuccess<S2C_ForgePetSigil>([](auto&, auto& reply) { Take(reply.materialData); });
    OnSuccess<S2C_EquipPetSigil>([](auto& user, auto& reply) {
        user.petDataArray = MyPetData::GetPetDataArray(reply.petDataArray);
        Take(reply.materialData);
    });
    OnSuccess<S2C_CondensedTime>([](auto& user, auto& reply) { TakeTimes(user, reply); });
    OnSuccess<S2C_ExtractSigil>([](auto& user, auto& reply) {
        TakeTimes(user, reply);
        UIUtils::NewOpenBox(reply.boxdata);  // the panel that has asked may be closed by now
    });
}

const Hearer registered(&HearPets);

}  // namespace

}  // namespace vobrk::Answers
