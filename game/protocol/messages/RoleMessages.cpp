#include "game/protocol/messages/RoleMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<
    C2S_Powerup, S2C_Powerup, C2S_UnlockRole, S2C_UnlockRole, S2C_TalentData, TalentPageData, S2C_RoleData,
    C2S_AddTalent, S2C_AddTalent, C2S_ResetTalent, S2C_ResetTalent, C2S_ChangeTalentExperience,
    S2C_ChangeTalentExperience, C2S_UseSkin, S2C_UseSkin, C2S_UnlockSkin, S2C_UnlockSkin,
    C2S_AddPropertyPoint, S2C_AddPropertyPoint, C2S_ResetPropertyPoint, S2C_ResetPropertyPoint,
    C2S_LevelUpNewTalent, S2C_LevelUpNewTalent, C2S_LearnNewTalent, S2C_LearnNewTalent, C2S_WearTalenPage,
    S2C_WearTalenPage, C2S_ResetNewTalent, S2C_ResetNewTalent>
    registered;

}  // namespace vobrk
