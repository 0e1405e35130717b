#include "game/protocol/messages/RankMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_RankTower, S2C_RankTower, C2S_RankEndless, S2C_RankEndless,
                              C2S_RankDreamDramaSummer, S2C_RankDreamDramaSummer>
    registered;

}  // namespace vobrk
