#include "game/protocol/messages/InvitationMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_InviteRefreshView, S2C_InviteRefreshView, C2S_InviteGetBox,
                              S2C_InviteGetBox, C2S_InviteGetReward, S2C_InviteGetReward, C2S_InviteBindCode,
                              S2C_InviteBindCode>
    registered;

}  // namespace vobrk
