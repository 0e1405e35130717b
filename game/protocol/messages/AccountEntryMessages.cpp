#include "game/protocol/messages/AccountEntryMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_CheckUser)
MESSAGE_BODY(S2C_CheckUser)
MESSAGE_BODY(C2S_SubmitName)
MESSAGE_BODY(S2C_SubmitName)
MESSAGE_BODY(C2S_FinishGuide)
MESSAGE_BODY(C2S_VarifyIdCard)
MESSAGE_BODY(S2C_VarifyIdCard)
MESSAGE_BODY(S2C_AnnouncementData)
MESSAGE_BODY(S2C_ServerSpeaker)
MESSAGE_BODY(C2S_PrologueSuccess)
MESSAGE_BODY(C2S_SubmitInviteCode)
MESSAGE_BODY(S2C_SubmitInviteCode)

}  // namespace vobrk
