#include "game/protocol/messages/ProfileMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_ChangePlayerHead)
MESSAGE_BODY(S2C_ChangePlayerHead)
MESSAGE_BODY(C2S_ChangeName)
MESSAGE_BODY(S2C_ChangeName)
MESSAGE_BODY(C2S_HeadInfoRefreshView)
MESSAGE_BODY(S2C_HeadInfoRefreshView)
MESSAGE_BODY(C2S_ChangePlayerHeadFrame)
MESSAGE_BODY(S2C_ChangePlayerHeadFrame)
MESSAGE_BODY(C2S_ChangePlayerEmoji)
MESSAGE_BODY(S2C_ChangePlayerEmoji)
MESSAGE_BODY(C2S_ChangeLobbyUISetting)
MESSAGE_BODY(S2C_ChangeLobbyUISetting)
MESSAGE_BODY(C2S_CheckCharacterInfo)
MESSAGE_BODY(S2C_CheckCharacterInfo)
MESSAGE_BODY(C2S_ChangePlayerTitle)
MESSAGE_BODY(S2C_ChangePlayerTitle)

}  // namespace vobrk
