#pragma once
#include "engine/base/Routine.h"
#include "game/protocol/messages/PlayerDataMessages.h"

namespace vobrk {

class GuideNotification;

// What a new rank brings: its box, then what it opens.
Routine LevelUpHunterCorouine(GuideNotification& guide, S2C_LevelUpHunter reply);

}  // namespace vobrk
