#include "game/protocol/messages/LoadoutMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_SplitFactor)
MESSAGE_BODY(S2C_SplitFactor)
MESSAGE_BODY(C2S_AstrolabeData)
MESSAGE_BODY(S2C_AstrolabeData)
MESSAGE_BODY(C2S_PrimeAstrolabe)
MESSAGE_BODY(S2C_PrimeAstrolabe)
MESSAGE_BODY(C2S_Smashegg)
MESSAGE_BODY(S2C_Smashegg)
MESSAGE_BODY(C2S_FactorData)
MESSAGE_BODY(S2C_FactorData)
MESSAGE_BODY(C2S_Forging)
MESSAGE_BODY(S2C_Forging)
MESSAGE_BODY(C2S_EquipEffect)
MESSAGE_BODY(S2C_EquipEffect)
MESSAGE_BODY(C2S_BirthAndReliveEffectBuy)
MESSAGE_BODY(S2C_BirthAndReliveEffectBuy)
MESSAGE_BODY(C2S_CondensedTime)
MESSAGE_BODY(C2S_ShortcutUseData)
MESSAGE_BODY(S2C_ShortcutUseData)

}  // namespace vobrk
