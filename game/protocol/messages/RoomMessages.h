#pragma once
#include "game/protocol/Message.h"

// Matchmaking, joining a room by its number, and what the room's master tells the others.
namespace vobrk {

#define S2C_MatchCancel_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, dgMessage) FIELD(int, reason)
MESSAGE(S2C_MatchCancel, 21)

#define Room_ReplayData_FIELDS(FIELD) \
    FIELD(bool, isDeepLoadRecord)     \
    FIELD(Bytes, roomData)            \
    FIELD(Bytes, replayData)          \
    FIELD(int, startTick)
MESSAGE(Room_ReplayData, 53)

// From the master to the others, as is Room_ReplayData.
#define Room_RoomStart_FIELDS(FIELD) FIELD(String, syncedDataSceneName)
MESSAGE(Room_RoomStart, 95)

#define C2S_JoinRoom_FIELDS(FIELD) FIELD(String, uid) FIELD(String, roomCode)
MESSAGE(C2S_JoinRoom, 175)

#define S2C_JoinRoom_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)         \
    FIELD(String, gameID)          \
    FIELD(int, gameType)           \
    FIELD(String, gameConfig)
MESSAGE(S2C_JoinRoom, 176)

#define S2C_Match_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)      \
    FIELD(String, addRess)      \
    FIELD(String, gameId)       \
    FIELD(uint8_t, nodeId)
MESSAGE(S2C_Match, 180)

#define C2S_Match_FIELDS(FIELD) \
    FIELD(String, gameId)       \
    FIELD(Strings, UserList)    \
    FIELD(bool, isCancel)       \
    FIELD(int, matchType)
MESSAGE(C2S_Match, 181)

}  // namespace vobrk
