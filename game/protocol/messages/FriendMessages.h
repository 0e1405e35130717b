#pragma once
#include "game/protocol/Message.h"

// Friends, chat, and binding the account to an address.
namespace vobrk {

#define C2S_FriendAdd_FIELDS(FIELD) \
    FIELD(String, proposerId)       \
    FIELD(String, proposerName)     \
    FIELD(String, targetName)
MESSAGE(C2S_FriendAdd, 15)

#define S2C_FriendAdd_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, dgMessage)
MESSAGE(S2C_FriendAdd, 16)

#define S2C_FriendAddTarget_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                \
    FIELD(String, dgMessage)              \
    FIELD(String, proposerId)             \
    FIELD(String, proposerName)
MESSAGE(S2C_FriendAddTarget, 17)

#define C2S_FriendConfirm_FIELDS(FIELD) \
    FIELD(bool, result)                 \
    FIELD(String, proposerId)           \
    FIELD(String, proposerName)         \
    FIELD(String, targetId)             \
    FIELD(String, targetName)
MESSAGE(C2S_FriendConfirm, 18)

#define S2C_FriendConfirm_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, dgMessage)
MESSAGE(S2C_FriendConfirm, 19)

#define S2C_FriendConfirmTarget_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                    \
    FIELD(String, dgMessage)                  \
    FIELD(bool, result)                       \
    FIELD(String, proposerId)                 \
    FIELD(String, proposerName)
MESSAGE(S2C_FriendConfirmTarget, 20)

// To be sent encrypted.
#define C2S_Assoc_FIELDS(FIELD) \
    FIELD(int, assocType)       \
    FIELD(String, uid)          \
    FIELD(String, email)        \
    FIELD(Secret, password)     \
    FIELD(String, cid)
MESSAGE(C2S_Assoc, 22)

#define S2C_Assoc_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, dgMessage)
MESSAGE(S2C_Assoc, 23)

#define C2S_Chat_FIELDS(FIELD) FIELD(int, id) FIELD(int, type) FIELD(String, content)
MESSAGE(C2S_Chat, 32)

#define C2S_DeleteFriend_FIELDS(FIELD) FIELD(String, uid) FIELD(String, friend_)
MESSAGE(C2S_DeleteFriend, 230)

#define S2C_DeleteFriend_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, dgMessage)
MESSAGE(S2C_DeleteFriend, 231)

}  // namespace vobrk
