#include "game/protocol/messages/SeasonTalentMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_SeasonTalent, S2C_SeasonTalent, C2S_SeasonTalentPage, S2C_SeasonTalentPage,
                              C2S_SeasonUnLockTalentPage, C2S_SeasonResetTalentPage,
                              C2S_SeasonReNameTalentPage, S2C_SeasonReNameTalentPage, C2S_SeasonUpGradeTalent,
                              S2C_SeasonShopList, C2S_SeasonShopBuy, S2C_SeasonShopBuy, C2S_SeasonShopList>
    registered;

}  // namespace vobrk
