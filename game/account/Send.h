#pragma once
#include "game/online/QuillonNetwork.h"
#include "game/protocol/NetSystemManager.h"

namespace vobrk {

// In the player's name.
template <class Message>
void Send(Message message) {
    message.uid = QuillonNetwork::player().UserId;
    NetSystemManager::SendMessage(message);
}

}  // namespace vobrk
