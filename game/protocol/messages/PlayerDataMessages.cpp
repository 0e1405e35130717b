#include "game/protocol/messages/PlayerDataMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(S2C_DiamondChange)
MESSAGE_BODY(C2S_ReceivePlayerLevelItem)
MESSAGE_BODY(S2C_ReceivePlayerLevelItem)
MESSAGE_BODY(C2S_ShowUnlockItem)
MESSAGE_BODY(C2S_AddMoney)
MESSAGE_BODY(C2S_AddCertificateNum)
MESSAGE_BODY(C2S_LevelUpHunter)
MESSAGE_BODY(S2C_LevelUpHunter)
MESSAGE_BODY(C2S_RefreshPlayerData)
MESSAGE_BODY(S2C_RefreshPlayerData)

}  // namespace vobrk
