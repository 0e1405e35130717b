#include "game/protocol/messages/SeasonTeamMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_SeasonTeamMessage)
MESSAGE_BODY(S2C_SeasonTeamMessage)
MESSAGE_BODY(C2S_SeasonTeamSearch)
MESSAGE_BODY(S2C_SeasonTeamSearch)
MESSAGE_BODY(C2S_SeasonJoinTeam)
MESSAGE_BODY(C2S_SeasonAgreeJoinTeam)
MESSAGE_BODY(C2S_SeasonTeamCreate)
MESSAGE_BODY(C2S_SeasonTeamInfo)
MESSAGE_BODY(S2C_SeasonTeamInfo)
MESSAGE_BODY(C2S_SeasonTeamLeave)
MESSAGE_BODY(S2C_SeasonTeamLeave)
MESSAGE_BODY(C2S_SeasonTeamInviteInfo)
MESSAGE_BODY(S2C_SeasonTeamInviteInfo)
MESSAGE_BODY(C2S_InviteFriendIntoSeasonTeam)
MESSAGE_BODY(C2S_SeasonTeamRank)
MESSAGE_BODY(S2C_SeasonTeamRank)
MESSAGE_BODY(C2S_SeasonChampionTeamInfo)
MESSAGE_BODY(S2C_SeasonChampionTeamInfo)
MESSAGE_BODY(C2S_SeasonTeammateListInfo)
MESSAGE_BODY(S2C_SeasonTeammateListInfo)
MESSAGE_BODY(C2S_SeasonTeamKick)

}  // namespace vobrk
