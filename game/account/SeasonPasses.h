#pragma once
#include "game/protocol/messages/SeasonMessages.h"

namespace vobrk::SeasonPasses {

// What the service says of a pass doesn't name it, but comes in the order of the questions. So all ask here,
// and the account knows which one it is about.
void Ask(int battleId);                                            // S2C_SeasonBattlePass follows
C2S_SeasonBattlePassBuyLevel BuyLevels(int battleId, int levels);  // to be sent at once

}  // namespace vobrk::SeasonPasses
