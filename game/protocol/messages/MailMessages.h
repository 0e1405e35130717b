#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// Mail.
namespace vobrk {

#define S2C_MailData_FIELDS(FIELD) \
    FIELD(int, mailId)             \
    FIELD(String, title)           \
    FIELD(String, content)         \
    FIELD(String, sender)          \
    FIELD(int, status)             \
    FIELD(int, type)               \
    FIELD(S2C_OpenBox, itemData)   \
    FIELD(int, start)              \
    FIELD(int, end)
MESSAGE(S2C_MailData, 63)

#define C2S_OpenMailTreasure_FIELDS(FIELD) FIELD(String, uid) FIELD(int, mailId)
MESSAGE(C2S_OpenMailTreasure, 64)

#define S2C_OpenMailTreasure_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, dgMessage) FIELD(int, mailId)
MESSAGE(S2C_OpenMailTreasure, 65)

#define C2S_ReadMail_FIELDS(FIELD) FIELD(String, uid) FIELD(int, mailId)
MESSAGE(C2S_ReadMail, 66)

#define C2S_DeleteMail_FIELDS(FIELD) FIELD(String, uid) FIELD(int, mailId)
MESSAGE(C2S_DeleteMail, 68)

}  // namespace vobrk
