#pragma once
#include "game/protocol/messages/BoxMessages.h"
#include "service/MessageHandler.h"

namespace vobrk {

// What a small game has won, and below 0 what it cost. The client holds it back until its animation is over:
// send it before the answer that lets that begin, and no balances behind it.
inline void TellWonInGame(const Session& session, const S2C_OpenBox& won) {
    S2C_OpenBoxCustom message;
    message.rtCode = won.rtCode;
    message.typeArray = won.typeArray;
    message.configArray = won.configArray;
    message.numArray = won.numArray;
    Tell(session, message);
}

}  // namespace vobrk
