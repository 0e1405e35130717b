#include "game/protocol/messages/RunMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_Revive, C2S_PlayerWeaponSerialize, C2S_PlaySceneState,
                              C2S_PlayerPotionSerialize, C2S_EnterAffixation, S2C_EnterAffixation>
    registered;

}  // namespace vobrk
