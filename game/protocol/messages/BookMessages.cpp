#include "game/protocol/messages/BookMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_FireBookRefreshView)
MESSAGE_BODY(S2C_FireBookRefreshView)
MESSAGE_BODY(C2S_FireBookGetBox)
MESSAGE_BODY(S2C_FireBookGetBox)
MESSAGE_BODY(C2S_FireBookGetReward)
MESSAGE_BODY(S2C_FireBookGetReward)
MESSAGE_BODY(C2S_MagicBoxManualView)
MESSAGE_BODY(S2C_MagicBoxManualView)
MESSAGE_BODY(C2S_MagicBoxManualGain)
MESSAGE_BODY(S2C_MagicBoxManualGain)
MESSAGE_BODY(C2S_MagicBoxManualSelectCardType)
MESSAGE_BODY(S2C_MagicBoxManualSelectCardType)
MESSAGE_BODY(C2S_ActivityFlipCardInfo)
MESSAGE_BODY(S2C_ActivityFlipCardInfo)
MESSAGE_BODY(C2S_ActivityFlipCard)
MESSAGE_BODY(C2S_NewPlayerRevel)
MESSAGE_BODY(S2C_NewPlayerRevel)

}  // namespace vobrk
