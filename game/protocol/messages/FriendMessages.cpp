#include "game/protocol/messages/FriendMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_FriendAdd)
MESSAGE_BODY(S2C_FriendAdd)
MESSAGE_BODY(S2C_FriendAddTarget)
MESSAGE_BODY(C2S_FriendConfirm)
MESSAGE_BODY(S2C_FriendConfirm)
MESSAGE_BODY(S2C_FriendConfirmTarget)
MESSAGE_BODY(C2S_Assoc)
MESSAGE_BODY(S2C_Assoc)
MESSAGE_BODY(C2S_Chat)
MESSAGE_BODY(C2S_DeleteFriend)
MESSAGE_BODY(S2C_DeleteFriend)

}  // namespace vobrk
