#pragma once
#include "game/protocol/Message.h"

// On the way into the game: the last room, the name, the identity check, announcements.
namespace vobrk {

#define C2S_CheckUser_FIELDS(FIELD) FIELD(String, uid) FIELD(String, gameId)
MESSAGE(C2S_CheckUser, 5)

#define S2C_CheckUser_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, dgMessage) FIELD(bool, isIn)
MESSAGE(S2C_CheckUser, 6)

#define C2S_SubmitName_FIELDS(FIELD) FIELD(String, uid) FIELD(String, nickname)
MESSAGE(C2S_SubmitName, 7)

#define S2C_SubmitName_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, dgMessage) FIELD(String, nickname)
MESSAGE(S2C_SubmitName, 8)

#define C2S_FinishGuide_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_FinishGuide, 24)

// To be sent encrypted.
#define C2S_VarifyIdCard_FIELDS(FIELD) FIELD(String, uid) FIELD(Secret, id) FIELD(Secret, name)
MESSAGE(C2S_VarifyIdCard, 51)

#define S2C_VarifyIdCard_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)             \
    FIELD(String, dgMessage)           \
    FIELD(int, realType)               \
    FIELD(int, realTime)
MESSAGE(S2C_VarifyIdCard, 52)

#define S2C_AnnouncementData_FIELDS(FIELD) \
    FIELD(int, index)                      \
    FIELD(bool, isCanClose)                \
    FIELD(bool, isAlwaysShow)              \
    FIELD(String, content)
MESSAGE(S2C_AnnouncementData, 71)

#define S2C_ServerSpeaker_FIELDS(FIELD) FIELD(String, content) FIELD(int, time)
MESSAGE(S2C_ServerSpeaker, 72)

#define C2S_PrologueSuccess_FIELDS(FIELD) \
    FIELD(String, uid)                    \
    FIELD(bool, isProloguesuccess)        \
    FIELD(int, materialId)                \
    FIELD(int, num)
MESSAGE(C2S_PrologueSuccess, 186)

#define C2S_SubmitInviteCode_FIELDS(FIELD) FIELD(String, uid) FIELD(String, inviteCode) FIELD(int, isCheck)
MESSAGE(C2S_SubmitInviteCode, 257)

#define S2C_SubmitInviteCode_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                 \
    FIELD(String, dgMessage)               \
    FIELD(String, inviteCode)
MESSAGE(S2C_SubmitInviteCode, 258)

}  // namespace vobrk
