#include "game/protocol/messages/LoginMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_Login)
MESSAGE_BODY(S2C_Login)

}  // namespace vobrk
