#include "game/account/ForgedWeapons.h"
#include "game/account/Town.h"
#include "game/account/answers/Answers.h"
#include "game/config/Forging.h"
#include "game/config/tables/Materials.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk::Answers {

namespace {

// The town hands the player what has been forged.
void TakeForged(UserDataManager& user, const std::string& id) {
    const auto* row = FindRow<ForgingConfig>(id);
    if (!row) return;
    const bool isSpecial = user.curForgType != 0;
    isSpecial ? Pay(row->MaterialTypeSpecial, row->MaterialNumSpecial)
              : Pay(row->MaterialType, row->MaterialNum);
    if (row->WeaponType >= Forging::firstWeapon && row->WeaponType < Forging::potion) {
        ForgedWeapons::Take(id);
        Town::Instance().TakeWeapon(id);
    }
    if (row->WeaponType != Forging::potion) return;
    user.forgingBottleList.push_back(id);
    Town::Instance().TakePotion(id);
}

void HearForge() {
    OnAny<S2C_Forging>([](auto& user, auto& reply) {
        if (reply.rtCode != ApiMessage::Success) return Log::Error("锻造失败");
        TakeForged(user, reply.ForgingItemId);
    });
}

const Hearer registered(&HearForge);

}  // namespace

}  // namespace vobrk::Answers
