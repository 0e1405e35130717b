#include "game/protocol/messages/ConsoleMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_DeleCache)
MESSAGE_BODY(S2C_DeleCache)
MESSAGE_BODY(C2S_ResetVitality)
MESSAGE_BODY(C2S_RefreshDailyTask)
MESSAGE_BODY(C2S_UpdatePlayerInfo)
MESSAGE_BODY(C2S_DeleteCache)
MESSAGE_BODY(S2C_ConsoleRtCode)
MESSAGE_BODY(C2S_Con_RefreshShopList)
MESSAGE_BODY(C2S_Con_isMaintance)
MESSAGE_BODY(C2S_Con_PlaceAnOrder)
MESSAGE_BODY(C2S_Con_PlayerSaveMysql)
MESSAGE_BODY(C2S_AddMaterial2)
MESSAGE_BODY(C2S_Con_Tranfer)
MESSAGE_BODY(S2C_Con_Tranfer)
MESSAGE_BODY(C2S_Con_LoadIntoRedis)

}  // namespace vobrk
