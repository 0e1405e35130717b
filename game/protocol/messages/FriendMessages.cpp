#include "game/protocol/messages/FriendMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_FriendAdd, S2C_FriendAdd, S2C_FriendAddTarget, C2S_FriendConfirm,
                              S2C_FriendConfirm, S2C_FriendConfirmTarget, C2S_Assoc, S2C_Assoc, C2S_Chat,
                              C2S_DeleteFriend, S2C_DeleteFriend>
    registered;

}  // namespace vobrk
