#include "game/protocol/messages/RoomMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<S2C_MatchCancel, Room_ReplayData, Room_RoomStart, C2S_JoinRoom, S2C_JoinRoom,
                              S2C_Match, C2S_Match>
    registered;

}  // namespace vobrk
