#include "game/protocol/messages/TowerMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_TowerLeveTreasure)
MESSAGE_BODY(S2C_TowerLeveTreasure)
MESSAGE_BODY(C2S_TowerOpenTreasure)
MESSAGE_BODY(S2C_TowerOpenTreasure)
MESSAGE_BODY(C2S_DeepDarkLeveTreasure)
MESSAGE_BODY(S2C_DeepDarkLeveTreasure)
MESSAGE_BODY(C2S_DeepDarkOpenTreasure)
MESSAGE_BODY(S2C_DeepDarOpenTreasure)

}  // namespace vobrk
