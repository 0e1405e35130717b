#include "game/protocol/messages/RoleMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_Powerup)
MESSAGE_BODY(S2C_Powerup)
MESSAGE_BODY(C2S_UnlockRole)
MESSAGE_BODY(S2C_UnlockRole)
MESSAGE_BODY(S2C_TalentData)
MESSAGE_BODY(TalentPageData)
MESSAGE_BODY(S2C_RoleData)
MESSAGE_BODY(C2S_AddTalent)
MESSAGE_BODY(S2C_AddTalent)
MESSAGE_BODY(C2S_ResetTalent)
MESSAGE_BODY(S2C_ResetTalent)
MESSAGE_BODY(C2S_ChangeTalentExperience)
MESSAGE_BODY(S2C_ChangeTalentExperience)
MESSAGE_BODY(C2S_UseSkin)
MESSAGE_BODY(S2C_UseSkin)
MESSAGE_BODY(C2S_UnlockSkin)
MESSAGE_BODY(S2C_UnlockSkin)
MESSAGE_BODY(C2S_AddPropertyPoint)
MESSAGE_BODY(S2C_AddPropertyPoint)
MESSAGE_BODY(C2S_ResetPropertyPoint)
MESSAGE_BODY(S2C_ResetPropertyPoint)
MESSAGE_BODY(C2S_LevelUpNewTalent)
MESSAGE_BODY(S2C_LevelUpNewTalent)
MESSAGE_BODY(C2S_LearnNewTalent)
MESSAGE_BODY(S2C_LearnNewTalent)
MESSAGE_BODY(C2S_WearTalenPage)
MESSAGE_BODY(S2C_WearTalenPage)
MESSAGE_BODY(C2S_ResetNewTalent)
MESSAGE_BODY(S2C_ResetNewTalent)

}  // namespace vobrk
