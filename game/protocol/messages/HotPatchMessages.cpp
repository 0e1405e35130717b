#include "game/protocol/messages/HotPatchMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<Room_ForKelvo, C2S_ForKelvo, S2C_ForKelvo, C2S_ForKelvo_1, S2C_ForKelvo_1,
                              C2S_ForKelvo_2, S2C_ForKelvo_2, C2S_ForKelvo_3, S2C_ForKelvo_3>
    registered;

}  // namespace vobrk
