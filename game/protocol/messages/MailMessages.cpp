#include "game/protocol/messages/MailMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(S2C_MailData)
MESSAGE_BODY(C2S_OpenMailTreasure)
MESSAGE_BODY(S2C_OpenMailTreasure)
MESSAGE_BODY(C2S_ReadMail)
MESSAGE_BODY(C2S_DeleteMail)

}  // namespace vobrk
