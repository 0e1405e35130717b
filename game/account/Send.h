#pragma once
#include "game/protocol/NetSystemManager.h"

namespace vobrk {

const std::string& SenderId();

// Asks the servers for something, or tells them: in the player's name, where the message has a place for it.
template <class Message>
void Send(Message message) {
    if constexpr (requires { message.uid; }) message.uid = SenderId();
    NetSystemManager::SendMessage(message);
}

}  // namespace vobrk
