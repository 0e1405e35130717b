#include "game/session/lobby/LobbyTriggerManager.h"

#include "engine/base/Kinds.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<LobbyTriggerManager> registered;
}

}  // namespace vobrk
