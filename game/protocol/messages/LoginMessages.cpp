#include "game/protocol/messages/LoginMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_Login, S2C_Login> registered;

}  // namespace vobrk
