#include "game/protocol/messages/SignMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_DailySign, S2C_DailySign, C2S_WartokenGain, S2C_WartokenGain,
                              C2S_WartokenView, S2C_WartokenView, C2S_TwentyEightDaysSignRefreshView,
                              S2C_TwentyEightDaysSignRefreshView, C2S_TwentyEightDaysSign,
                              S2C_TwentyEightDaysSign>
    registered;

}  // namespace vobrk
