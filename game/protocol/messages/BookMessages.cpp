#include "game/protocol/messages/BookMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<
    C2S_FireBookRefreshView, S2C_FireBookRefreshView, C2S_FireBookGetBox, S2C_FireBookGetBox,
    C2S_FireBookGetReward, S2C_FireBookGetReward, C2S_MagicBoxManualView, S2C_MagicBoxManualView,
    C2S_MagicBoxManualGain, S2C_MagicBoxManualGain, C2S_MagicBoxManualSelectCardType,
    S2C_MagicBoxManualSelectCardType, C2S_ActivityFlipCardInfo, S2C_ActivityFlipCardInfo,
    C2S_ActivityFlipCard, C2S_NewPlayerRevel, S2C_NewPlayerRevel>
    registered;

}  // namespace vobrk
