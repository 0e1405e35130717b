#include "game/protocol/messages/RelicMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<S2C_RelicsData, C2S_RelicsDrawInfo, S2C_RelicsDrawInfo, C2S_RelicsDrawGet,
                              S2C_RelicsDrawGet, C2S_RelicsDrawScoreRewardGet, C2S_RelicsComplete,
                              C2S_RelicsLevelUp, C2S_RelicsSynthesis, S2C_RelicsCondition, S2C_RelicsDatas>
    registered;

}  // namespace vobrk
