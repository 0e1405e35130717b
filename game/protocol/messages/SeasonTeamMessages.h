#pragma once
#include "game/protocol/Message.h"

// Expedition teams of a season.
namespace vobrk {

MESSAGE(C2S_SeasonTeamMessage, 432, { String uid; });

// Who asks to join, or which teams invite the player.
MESSAGE(S2C_SeasonTeamMessage, 433, {
    int16_t rtCode;
    Strings playerUidArray, playerNameArray, playerHeadFrameArray, teamNameArray;
    Ints teamIDArray;
});

MESSAGE(C2S_SeasonTeamSearch, 434, { String uid, teamName; });

// Teams to join. The members of a team stand in one text.
MESSAGE(S2C_SeasonTeamSearch, 435, {
    int16_t rtCode;
    Ints teamIconArray, teamLogoBarArray, teamIDArray;
    Strings teamNameArray, playerNameArray, playerHeadFrameArray, playerCharacterNameArray, playerSkinArray,
        playerHeadArray;
    int teamState;  // of all of them: 0 can be joined, 1 asked already, 2 full
    Strings leadNameArray;
});

MESSAGE(C2S_SeasonJoinTeam, 436, {
    String uid;
    int teamID;
});

MESSAGE(C2S_SeasonAgreeJoinTeam, 437, {
    String uid;
    int teamID;
    String playerUid;
    bool isAgree;
});

MESSAGE(C2S_SeasonTeamCreate, 438, {
    String uid, teamName;
    int teamLogoBar, teamIcon;
});

MESSAGE(C2S_SeasonTeamInfo, 439, { String uid; });

// The player's own team.
MESSAGE(S2C_SeasonTeamInfo, 440, {
    int16_t rtCode;
    int teamIcon, teamLogoBar, teamID;
    String teamName;
    Strings playerNameArray;  // none in S2C_SeasonAdventureInfo: has no team
    Strings playerHeadFrameArray, playerCharacterNameArray, playerSkinArray, playerHeadArray;
    Ints playerState;
    String leaderName;
    Ints playerScore;
});

MESSAGE(C2S_SeasonTeamLeave, 441, { String uid; });

MESSAGE(S2C_SeasonTeamLeave, 442, { int16_t rtCode; });

MESSAGE(C2S_SeasonTeamInviteInfo, 443, { String uid; });

// Friends.
MESSAGE(S2C_SeasonTeamInviteInfo, 444, {
    int16_t rtCode;
    Ints headIconArray, headFrameArray;
    Strings playerNickNameArray;
    Ints inviteState;  // 1: invited already
});

MESSAGE(C2S_InviteFriendIntoSeasonTeam, 445, { String uid, playerNickName; });

MESSAGE(C2S_SeasonTeamRank, 446, { String uid; });

MESSAGE(S2C_SeasonTeamRank, 447, {
    int16_t rtCode;
    Ints teamIconArray, teamLogoBarArray, teamIDArray;
    Strings teamNameArray, playerNameArray, playerHeadFrameArray, playerCharacterNameArray, playerSkinArray,
        playerHeadArray;
    Ints score;
    int endTime;
    Strings selfBest;  // first: the id of the player's team, if it is ranked
});

MESSAGE(C2S_SeasonChampionTeamInfo, 448, { String uid; });

MESSAGE(S2C_SeasonChampionTeamInfo, 449, {
    int16_t rtCode;
    int teamIcon, teamLogoBar, teamID;
    String teamName;
    Strings playerNameArray, playerHeadFrameArray, playerCharacterNameArray, playerSkinArray, playerHeadArray;
    Ints playerScore;
});

MESSAGE(C2S_SeasonTeammateListInfo, 450, { String uid; });

MESSAGE(S2C_SeasonTeammateListInfo, 451, {
    int16_t rtCode;
    Strings headIconArray, headFrameArray, playerNickNameArray, playerUserIdArray, playerRoomName;
    Ints playerState;
});

MESSAGE(C2S_SeasonTeamKick, 465, { String uid, memberUid; });

}  // namespace vobrk
