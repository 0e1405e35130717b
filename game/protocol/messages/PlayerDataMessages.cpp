#include "game/protocol/messages/PlayerDataMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<S2C_DiamondChange, C2S_ReceivePlayerLevelItem, S2C_ReceivePlayerLevelItem,
                              C2S_ShowUnlockItem, C2S_AddMoney, C2S_AddCertificateNum, C2S_LevelUpHunter,
                              S2C_LevelUpHunter, C2S_RefreshPlayerData, S2C_RefreshPlayerData>
    registered;

}  // namespace vobrk
