#include "game/protocol/messages/VitalityMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_RefreshVitality, VitalityData, S2C_RefreshVitality, C2S_UseVitality,
                              S2C_UseVitality, C2S_UseMaterial, S2C_UseMaterial>
    registered;

}  // namespace vobrk
