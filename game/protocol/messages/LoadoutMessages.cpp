#include "game/protocol/messages/LoadoutMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_SplitFactor, S2C_SplitFactor, C2S_AstrolabeData, S2C_AstrolabeData,
                              C2S_PrimeAstrolabe, S2C_PrimeAstrolabe, C2S_Smashegg, S2C_Smashegg,
                              C2S_FactorData, S2C_FactorData, C2S_Forging, S2C_Forging, C2S_EquipEffect,
                              S2C_EquipEffect, C2S_BirthAndReliveEffectBuy, S2C_BirthAndReliveEffectBuy,
                              C2S_CondensedTime, C2S_ShortcutUseData, S2C_ShortcutUseData>
    registered;

}  // namespace vobrk
