#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// Inviting new players, and its rewards.
namespace vobrk {

#define C2S_InviteRefreshView_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_InviteRefreshView, 249)

#define S2C_InviteRefreshView_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                  \
    FIELD(Ints, eliteTaskLevelArray)        \
    FIELD(Ints, tiroTaskLevelArray)         \
    FIELD(Ints, eliteTaskStateArray)        \
    FIELD(Ints, tiroTaskStateArray)         \
    FIELD(String, inviteCode)               \
    FIELD(String, bindCode)                 \
    FIELD(int, boxState)                    \
    FIELD(int, totalGet)
MESSAGE(S2C_InviteRefreshView, 250)

#define C2S_InviteGetBox_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_InviteGetBox, 251)

#define S2C_InviteGetBox_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)             \
    FIELD(int, boxState)               \
    FIELD(int, totalGet)               \
    FIELD(Ints, typeArray)             \
    FIELD(Strings, configArray)        \
    FIELD(Ints, numArray)
MESSAGE(S2C_InviteGetBox, 252)

#define C2S_InviteGetReward_FIELDS(FIELD) \
    FIELD(String, uid)                    \
    FIELD(int, type)                      \
    FIELD(int, getType)                   \
    FIELD(int, index)
MESSAGE(C2S_InviteGetReward, 253)

#define S2C_InviteGetReward_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                \
    FIELD(int, type)                      \
    FIELD(Ints, eliteTaskLevelArray)      \
    FIELD(Ints, tiroTaskLevelArray)       \
    FIELD(Ints, eliteTaskStateArray)      \
    FIELD(Ints, tiroTaskStateArray)       \
    FIELD(S2C_OpenBox, itemData)
MESSAGE(S2C_InviteGetReward, 254)

#define C2S_InviteBindCode_FIELDS(FIELD) FIELD(String, uid) FIELD(String, bindCode)
MESSAGE(C2S_InviteBindCode, 255)

#define S2C_InviteBindCode_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, bindCode)
MESSAGE(S2C_InviteBindCode, 256)

}  // namespace vobrk
