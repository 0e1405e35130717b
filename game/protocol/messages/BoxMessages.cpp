#include "game/protocol/messages/BoxMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<S2C_TreasureItemData, S2C_OpenTreasure, C2S_OpenBox, S2C_OpenBox,
                              S2C_AbyssBoxInfoData, C2S_GetAbyssBox, S2C_GetAbyssBox, S2C_OpenBoxCustom,
                              C2S_OpenChooseBox>
    registered;

}  // namespace vobrk
