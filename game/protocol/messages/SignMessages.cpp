#include "game/protocol/messages/SignMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_DailySign)
MESSAGE_BODY(S2C_DailySign)
MESSAGE_BODY(C2S_WartokenGain)
MESSAGE_BODY(S2C_WartokenGain)
MESSAGE_BODY(C2S_WartokenView)
MESSAGE_BODY(S2C_WartokenView)
MESSAGE_BODY(C2S_TwentyEightDaysSignRefreshView)
MESSAGE_BODY(S2C_TwentyEightDaysSignRefreshView)
MESSAGE_BODY(C2S_TwentyEightDaysSign)
MESSAGE_BODY(S2C_TwentyEightDaysSign)

}  // namespace vobrk
