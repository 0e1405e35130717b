#include "game/protocol/messages/VitalityMessages.h"

#include "engine/base/Hash.h"
#include "engine/base/Text.h"
#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_RefreshVitality, VitalityData, S2C_RefreshVitality, C2S_UseVitality,
                              S2C_UseVitality, C2S_UseMaterial, S2C_UseMaterial>
    registered;

std::string VitalityCode(int num, int type) { return Sha1(Text("{0}{1}v", num, type)); }

}  // namespace vobrk
