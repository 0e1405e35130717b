// Marks of players who come back.
#include "game/account/reddots/Waiting.h"
#include "game/config/tables/PlayerReturn.h"
#include "game/protocol/messages/PlayerReturnMessages.h"

namespace vobrk {

namespace {

using namespace Waiting;

// Looks only at the rewards of the last level reached.
bool HasReturnPassReward() {
    const S2C_PlayerReturnBattlePass& pass = User().playerReturnBattlePassData;
    const int level = pass.battlePassLevel;
    if (level < 1 || level >= PlayerReturnBattlePassConfig::Instance->NumRows()) return false;
    return level <= std::ssize(pass.battlePassItem) &&
           (HasUntaken(pass.battlePassItem, level - 1, level) ||
            (pass.battlePassBuyType == 1 && HasUntaken(pass.battlePassSpecialItem, level - 1, level)));
}

const RedDotCondition registered[] = {
    {"PlayerReturnCheckIn",
     [] { return !User().isPlayerReturnFinishDailySign && User().playerReturnFinishDailySign < 8; }},
    {"PlayerReturnBattlePass", &HasReturnPassReward},
    {"PlayerReturnTask", [] { return HasFinished(User().playerReturnDailyTaskData); }},
    {"PlayerReturnActivityGuide", [] { return false; }},
    {"PlayerReturnGiftPack", [] { return true; }},
};

}  // namespace

}  // namespace vobrk
