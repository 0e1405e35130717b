#include "game/protocol/messages/BoxMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(S2C_TreasureItemData)
MESSAGE_BODY(S2C_OpenTreasure)
MESSAGE_BODY(C2S_OpenBox)
MESSAGE_BODY(S2C_OpenBox)
MESSAGE_BODY(S2C_AbyssBoxInfoData)
MESSAGE_BODY(C2S_GetAbyssBox)
MESSAGE_BODY(S2C_GetAbyssBox)
MESSAGE_BODY(S2C_OpenBoxCustom)
MESSAGE_BODY(C2S_OpenChooseBox)

}  // namespace vobrk
