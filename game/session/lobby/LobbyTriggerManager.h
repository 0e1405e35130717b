#pragma once
#include "game/level/flow/TriggerManager.h"

namespace vobrk {

// Leads the town.
class LobbyTriggerManager : public TriggerManager {};

}  // namespace vobrk
