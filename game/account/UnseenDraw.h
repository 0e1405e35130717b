#pragma once
#include "game/protocol/BaseProtocol.h"

namespace vobrk {

// What the last draw of cards brought, until the player has seen it. The account has the cards already. If
// the game ends while they are revealed, the town shows them again.
namespace UnseenDraw {

void Keep(const BaseProtocol& answer);  // S2C_RandomCardPool or S2C_RandomCardReward
void Show();                            // if there is one
void Forget();

}  // namespace UnseenDraw

}  // namespace vobrk
