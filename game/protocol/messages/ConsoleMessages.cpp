#include "game/protocol/messages/ConsoleMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<
    C2S_DeleCache, S2C_DeleCache, C2S_ResetVitality, C2S_RefreshDailyTask, C2S_UpdatePlayerInfo,
    C2S_DeleteCache, S2C_ConsoleRtCode, C2S_Con_RefreshShopList, C2S_Con_isMaintance, C2S_Con_PlaceAnOrder,
    C2S_Con_PlayerSaveMysql, C2S_AddMaterial2, C2S_Con_Tranfer, S2C_Con_Tranfer, C2S_Con_LoadIntoRedis>
    registered;

}  // namespace vobrk
