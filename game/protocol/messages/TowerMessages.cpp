#include "game/protocol/messages/TowerMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_TowerLeveTreasure, S2C_TowerLeveTreasure, C2S_TowerOpenTreasure,
                              S2C_TowerOpenTreasure, C2S_DeepDarkLeveTreasure, S2C_DeepDarkLeveTreasure,
                              C2S_DeepDarkOpenTreasure, S2C_DeepDarOpenTreasure>
    registered;

}  // namespace vobrk
