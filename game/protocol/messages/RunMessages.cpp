#include "game/protocol/messages/RunMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_Revive)
MESSAGE_BODY(C2S_PlayerWeaponSerialize)
MESSAGE_BODY(C2S_PlaySceneState)
MESSAGE_BODY(C2S_PlayerPotionSerialize)
MESSAGE_BODY(C2S_EnterAffixation)
MESSAGE_BODY(S2C_EnterAffixation)

}  // namespace vobrk
