#include "game/protocol/messages/SeasonTalentMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_SeasonTalent)
MESSAGE_BODY(S2C_SeasonTalent)
MESSAGE_BODY(C2S_SeasonTalentPage)
MESSAGE_BODY(S2C_SeasonTalentPage)
MESSAGE_BODY(C2S_SeasonUnLockTalentPage)
MESSAGE_BODY(C2S_SeasonResetTalentPage)
MESSAGE_BODY(C2S_SeasonReNameTalentPage)
MESSAGE_BODY(S2C_SeasonReNameTalentPage)
MESSAGE_BODY(C2S_SeasonUpGradeTalent)
MESSAGE_BODY(S2C_SeasonShopList)
MESSAGE_BODY(C2S_SeasonShopBuy)
MESSAGE_BODY(S2C_SeasonShopBuy)
MESSAGE_BODY(C2S_SeasonShopList)

}  // namespace vobrk
