// Marks of draws of cards and sigils.
#include "game/account/money/Money.h"
#include "game/account/reddots/Waiting.h"
#include "game/protocol/messages/BookMessages.h"

namespace vobrk {

namespace {

using namespace Waiting;

bool CanDrawCards() {
    constexpr int beginnersBelow = 15, price = 270, scroll = 40, scrolls = 10;
    return User().hunterLevel < beginnersBelow &&
           (User().newYearMoney >= price || Utils::GetMoneyNum(scroll) >= scrolls);
}

bool HasNewPlayerCard() {
    const S2C_NewPlayerRevel& revel = User().newPlayerRevelData;
    return User().activityTime.CurrentUnixTime() < revel.endTime && HasReady(revel.cardStatus);
}

const RedDotCondition registered[] = {
    {"SummonCard", &CanDrawCards},
    {"FreeSummonSigil",
     [] {
         return IsUnlocked(UnlockItem::SigilExtract) && (User().magicTime < 1 || User().advancedTime < 1);
     }},
    {"NewPlayerRevel", &HasNewPlayerCard},
};

}  // namespace

}  // namespace vobrk
