#include "game/protocol/messages/CardMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(CardPackageData)
MESSAGE_BODY(C2S_LevelUpCardPackage)
MESSAGE_BODY(S2C_LevelUpCardPackage)
MESSAGE_BODY(NewCardData)
MESSAGE_BODY(NewCardPageData)
MESSAGE_BODY(C2S_AddMaterial)
MESSAGE_BODY(C2S_RandomCardPool)
MESSAGE_BODY(CardPoolData)
MESSAGE_BODY(S2C_RandomCardPool)
MESSAGE_BODY(C2S_ChangeNewCardPage)
MESSAGE_BODY(S2C_ChangeNewCardPage)
MESSAGE_BODY(C2S_WearCardPage)
MESSAGE_BODY(S2C_WearCardPage)
MESSAGE_BODY(C2S_ChangeCardPageName)
MESSAGE_BODY(S2C_ChangeCardPageName)
MESSAGE_BODY(C2S_LevelCard)
MESSAGE_BODY(S2C_LevelCard)
MESSAGE_BODY(C2S_RandomCardReward)
MESSAGE_BODY(S2C_RandomCardReward)
MESSAGE_BODY(C2S_RefreshCardPool)
MESSAGE_BODY(RefreshCardPoolData)
MESSAGE_BODY(S2C_RefreshCardPool)
MESSAGE_BODY(C2S_GetAllNewPackageCard)
MESSAGE_BODY(C2S_CrystalToStone)
MESSAGE_BODY(S2C_CrystalToStone)

}  // namespace vobrk
