#pragma once
#include "game/battle/control/InputManager.h"

namespace vobrk {

// What a press in a panel asks of the simulation. Until that is heard no other one counts, or a double press
// would pay twice, or mean what stands there next.
inline void SendOnce(OtherMessageKeyValue code, const std::string& data) {
    if (InputManager::Instance()->OtherMessageTickKey() == 0) InputManager::Send(code, data);
}

}  // namespace vobrk
