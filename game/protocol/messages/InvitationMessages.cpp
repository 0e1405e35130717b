#include "game/protocol/messages/InvitationMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_InviteRefreshView)
MESSAGE_BODY(S2C_InviteRefreshView)
MESSAGE_BODY(C2S_InviteGetBox)
MESSAGE_BODY(S2C_InviteGetBox)
MESSAGE_BODY(C2S_InviteGetReward)
MESSAGE_BODY(S2C_InviteGetReward)
MESSAGE_BODY(C2S_InviteBindCode)
MESSAGE_BODY(S2C_InviteBindCode)

}  // namespace vobrk
