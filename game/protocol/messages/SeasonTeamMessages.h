#pragma once
#include "game/protocol/Message.h"

// Expedition teams of a season.
namespace vobrk {

#define C2S_SeasonTeamMessage_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_SeasonTeamMessage, 432)

#define S2C_SeasonTeamMessage_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                  \
    FIELD(Strings, playerUidArray)          \
    FIELD(Strings, playerNameArray)         \
    FIELD(Strings, playerHeadFrameArray)    \
    FIELD(Strings, teamNameArray)           \
    FIELD(Ints, teamIDArray)
MESSAGE(S2C_SeasonTeamMessage, 433)

#define C2S_SeasonTeamSearch_FIELDS(FIELD) FIELD(String, uid) FIELD(String, teamName)
MESSAGE(C2S_SeasonTeamSearch, 434)

#define S2C_SeasonTeamSearch_FIELDS(FIELD)   \
    FIELD(int16_t, rtCode)                   \
    FIELD(Ints, teamIconArray)               \
    FIELD(Ints, teamLogoBarArray)            \
    FIELD(Ints, teamIDArray)                 \
    FIELD(Strings, teamNameArray)            \
    FIELD(Strings, playerNameArray)          \
    FIELD(Strings, playerHeadFrameArray)     \
    FIELD(Strings, playerCharacterNameArray) \
    FIELD(Strings, playerSkinArray)          \
    FIELD(Strings, playerHeadArray)          \
    FIELD(int, teamState)                    \
    FIELD(Strings, leadNameArray)
MESSAGE(S2C_SeasonTeamSearch, 435)

#define C2S_SeasonJoinTeam_FIELDS(FIELD) FIELD(String, uid) FIELD(int, teamID)
MESSAGE(C2S_SeasonJoinTeam, 436)

#define C2S_SeasonAgreeJoinTeam_FIELDS(FIELD) \
    FIELD(String, uid)                        \
    FIELD(int, teamID)                        \
    FIELD(String, playerUid)                  \
    FIELD(bool, isAgree)
MESSAGE(C2S_SeasonAgreeJoinTeam, 437)

#define C2S_SeasonTeamCreate_FIELDS(FIELD) \
    FIELD(String, uid)                     \
    FIELD(String, teamName)                \
    FIELD(int, teamLogoBar)                \
    FIELD(int, teamIcon)
MESSAGE(C2S_SeasonTeamCreate, 438)

#define C2S_SeasonTeamInfo_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_SeasonTeamInfo, 439)

#define S2C_SeasonTeamInfo_FIELDS(FIELD)     \
    FIELD(int16_t, rtCode)                   \
    FIELD(int, teamIcon)                     \
    FIELD(int, teamLogoBar)                  \
    FIELD(int, teamID)                       \
    FIELD(String, teamName)                  \
    FIELD(Strings, playerNameArray)          \
    FIELD(Strings, playerHeadFrameArray)     \
    FIELD(Strings, playerCharacterNameArray) \
    FIELD(Strings, playerSkinArray)          \
    FIELD(Strings, playerHeadArray)          \
    FIELD(Ints, playerState)                 \
    FIELD(String, leaderName)                \
    FIELD(Ints, playerScore)
MESSAGE(S2C_SeasonTeamInfo, 440)

#define C2S_SeasonTeamLeave_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_SeasonTeamLeave, 441)

#define S2C_SeasonTeamLeave_FIELDS(FIELD) FIELD(int16_t, rtCode)
MESSAGE(S2C_SeasonTeamLeave, 442)

#define C2S_SeasonTeamInviteInfo_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_SeasonTeamInviteInfo, 443)

#define S2C_SeasonTeamInviteInfo_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                     \
    FIELD(Ints, headIconArray)                 \
    FIELD(Ints, headFrameArray)                \
    FIELD(Strings, playerNickNameArray)        \
    FIELD(Ints, inviteState)
MESSAGE(S2C_SeasonTeamInviteInfo, 444)

#define C2S_InviteFriendIntoSeasonTeam_FIELDS(FIELD) FIELD(String, uid) FIELD(String, playerNickName)
MESSAGE(C2S_InviteFriendIntoSeasonTeam, 445)

#define C2S_SeasonTeamRank_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_SeasonTeamRank, 446)

#define S2C_SeasonTeamRank_FIELDS(FIELD)     \
    FIELD(int16_t, rtCode)                   \
    FIELD(Ints, teamIconArray)               \
    FIELD(Ints, teamLogoBarArray)            \
    FIELD(Ints, teamIDArray)                 \
    FIELD(Strings, teamNameArray)            \
    FIELD(Strings, playerNameArray)          \
    FIELD(Strings, playerHeadFrameArray)     \
    FIELD(Strings, playerCharacterNameArray) \
    FIELD(Strings, playerSkinArray)          \
    FIELD(Strings, playerHeadArray)          \
    FIELD(Ints, score)                       \
    FIELD(int, endTime)                      \
    FIELD(Strings, selfBest)
MESSAGE(S2C_SeasonTeamRank, 447)

#define C2S_SeasonChampionTeamInfo_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_SeasonChampionTeamInfo, 448)

#define S2C_SeasonChampionTeamInfo_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                       \
    FIELD(int, teamIcon)                         \
    FIELD(int, teamLogoBar)                      \
    FIELD(int, teamID)                           \
    FIELD(String, teamName)                      \
    FIELD(Strings, playerNameArray)              \
    FIELD(Strings, playerHeadFrameArray)         \
    FIELD(Strings, playerCharacterNameArray)     \
    FIELD(Strings, playerSkinArray)              \
    FIELD(Strings, playerHeadArray)              \
    FIELD(Ints, playerScore)
MESSAGE(S2C_SeasonChampionTeamInfo, 449)

#define C2S_SeasonTeammateListInfo_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_SeasonTeammateListInfo, 450)

#define S2C_SeasonTeammateListInfo_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                       \
    FIELD(Strings, headIconArray)                \
    FIELD(Strings, headFrameArray)               \
    FIELD(Strings, playerNickNameArray)          \
    FIELD(Strings, playerUserIdArray)            \
    FIELD(Strings, playerRoomName)               \
    FIELD(Ints, playerState)
MESSAGE(S2C_SeasonTeammateListInfo, 451)

#define C2S_SeasonTeamKick_FIELDS(FIELD) FIELD(String, uid) FIELD(String, memberUid)
MESSAGE(C2S_SeasonTeamKick, 465)

}  // namespace vobrk
