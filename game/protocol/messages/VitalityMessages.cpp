#include "game/protocol/messages/VitalityMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_RefreshVitality)
MESSAGE_BODY(VitalityData)
MESSAGE_BODY(S2C_RefreshVitality)
MESSAGE_BODY(C2S_UseVitality)
MESSAGE_BODY(S2C_UseVitality)
MESSAGE_BODY(C2S_UseMaterial)
MESSAGE_BODY(S2C_UseMaterial)

}  // namespace vobrk
