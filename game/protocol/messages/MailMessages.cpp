#include "game/protocol/messages/MailMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<S2C_MailData, C2S_OpenMailTreasure, S2C_OpenMailTreasure, C2S_ReadMail,
                              C2S_DeleteMail>
    registered;

}  // namespace vobrk
