#include "game/protocol/messages/CardMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<
    CardPackageData, C2S_LevelUpCardPackage, S2C_LevelUpCardPackage, NewCardData, NewCardPageData,
    C2S_AddMaterial, C2S_RandomCardPool, CardPoolData, S2C_RandomCardPool, C2S_ChangeNewCardPage,
    S2C_ChangeNewCardPage, C2S_WearCardPage, S2C_WearCardPage, C2S_ChangeCardPageName, S2C_ChangeCardPageName,
    C2S_LevelCard, S2C_LevelCard, C2S_RandomCardReward, S2C_RandomCardReward, C2S_RefreshCardPool,
    RefreshCardPoolData, S2C_RefreshCardPool, C2S_GetAllNewPackageCard, C2S_CrystalToStone,
    S2C_CrystalToStone>
    registered;

}  // namespace vobrk
