#pragma once
#include "game/online/QuillonNetwork.h"
#include "game/protocol/NetSystemManager.h"

namespace vobrk {

// Asks the servers for something, or tells them: in the player's name, where the message has a place for it.
template <class Message>
void Send(Message message) {
    if constexpr (requires { message.uid; }) message.uid = QuillonNetwork::player().UserId;
    NetSystemManager::SendMessage(message);
}

}  // namespace vobrk
