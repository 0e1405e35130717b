#include "game/protocol/messages/RelicMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(S2C_RelicsData)
MESSAGE_BODY(C2S_RelicsDrawInfo)
MESSAGE_BODY(S2C_RelicsDrawInfo)
MESSAGE_BODY(C2S_RelicsDrawGet)
MESSAGE_BODY(S2C_RelicsDrawGet)
MESSAGE_BODY(C2S_RelicsDrawScoreRewardGet)
MESSAGE_BODY(C2S_RelicsComplete)
MESSAGE_BODY(C2S_RelicsLevelUp)
MESSAGE_BODY(C2S_RelicsSynthesis)
MESSAGE_BODY(S2C_RelicsCondition)
MESSAGE_BODY(S2C_RelicsDatas)

}  // namespace vobrk
