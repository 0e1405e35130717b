#include "game/protocol/messages/AccountEntryMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_CheckUser, S2C_CheckUser, C2S_SubmitName, S2C_SubmitName, C2S_FinishGuide,
                              C2S_VarifyIdCard, S2C_VarifyIdCard, S2C_AnnouncementData, S2C_ServerSpeaker,
                              C2S_PrologueSuccess, C2S_SubmitInviteCode, S2C_SubmitInviteCode>
    registered;

}  // namespace vobrk
