#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// Mail.
namespace vobrk {

// Comes with the login, and alone when a mail arrives.
MESSAGE(S2C_MailData, 63, {
    int mailId;
    String title, content, sender;
    int status;  // 0 unread, 1 read, 2 rewards taken
    int type;    // 1: with rewards
    S2C_OpenBox itemData;
    int start;  // Unix time
    int end;    // Unix time
});

MESSAGE(C2S_OpenMailTreasure, 64, {
    String uid;
    int mailId;
});

MESSAGE(S2C_OpenMailTreasure, 65, {
    int16_t rtCode;
    String dgMessage;
    int mailId;
});

MESSAGE(C2S_ReadMail, 66, {
    String uid;
    int mailId;
});

MESSAGE(C2S_DeleteMail, 68, {
    String uid;
    int mailId;
});

}  // namespace vobrk
