#include "game/protocol/messages/RoomMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(S2C_MatchCancel)
MESSAGE_BODY(Room_ReplayData)
MESSAGE_BODY(Room_RoomStart)
MESSAGE_BODY(C2S_JoinRoom)
MESSAGE_BODY(S2C_JoinRoom)
MESSAGE_BODY(S2C_Match)
MESSAGE_BODY(C2S_Match)

}  // namespace vobrk
