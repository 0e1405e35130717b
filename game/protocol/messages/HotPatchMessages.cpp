#include "game/protocol/messages/HotPatchMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(Room_ForKelvo)
MESSAGE_BODY(C2S_ForKelvo)
MESSAGE_BODY(S2C_ForKelvo)
MESSAGE_BODY(C2S_ForKelvo_1)
MESSAGE_BODY(S2C_ForKelvo_1)
MESSAGE_BODY(C2S_ForKelvo_2)
MESSAGE_BODY(S2C_ForKelvo_2)
MESSAGE_BODY(C2S_ForKelvo_3)
MESSAGE_BODY(S2C_ForKelvo_3)

}  // namespace vobrk
