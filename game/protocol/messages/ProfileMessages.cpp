#include "game/protocol/messages/ProfileMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_ChangePlayerHead, S2C_ChangePlayerHead, C2S_ChangeName, S2C_ChangeName,
                              C2S_HeadInfoRefreshView, S2C_HeadInfoRefreshView, C2S_ChangePlayerHeadFrame,
                              S2C_ChangePlayerHeadFrame, C2S_ChangePlayerEmoji, S2C_ChangePlayerEmoji,
                              C2S_ChangeLobbyUISetting, S2C_ChangeLobbyUISetting, C2S_CheckCharacterInfo,
                              S2C_CheckCharacterInfo, C2S_ChangePlayerTitle, S2C_ChangePlayerTitle>
    registered;

}  // namespace vobrk
