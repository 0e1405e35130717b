#include "game/protocol/messages/RankMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_RankTower)
MESSAGE_BODY(S2C_RankTower)
MESSAGE_BODY(C2S_RankEndless)
MESSAGE_BODY(S2C_RankEndless)
MESSAGE_BODY(C2S_RankDreamDramaSummer)
MESSAGE_BODY(S2C_RankDreamDramaSummer)

}  // namespace vobrk
