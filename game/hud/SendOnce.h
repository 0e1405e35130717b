#pragma once
#include "game/battle/control/InputManager.h"

namespace vobrk {

// What a press in a panel asks of the simulation. Until that is heard no other one counts, or a double press
// would pay twice, or mean what stands there next.
inline void SendOnce(const std::string& command) {
    if (!InputManager::IsSending()) InputManager::Send(command);
}

}  // namespace vobrk
