#include "game/protocol/messages/SeasonTeamMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<
    C2S_SeasonTeamMessage, S2C_SeasonTeamMessage, C2S_SeasonTeamSearch, S2C_SeasonTeamSearch,
    C2S_SeasonJoinTeam, C2S_SeasonAgreeJoinTeam, C2S_SeasonTeamCreate, C2S_SeasonTeamInfo, S2C_SeasonTeamInfo,
    C2S_SeasonTeamLeave, S2C_SeasonTeamLeave, C2S_SeasonTeamInviteInfo, S2C_SeasonTeamInviteInfo,
    C2S_InviteFriendIntoSeasonTeam, C2S_SeasonTeamRank, S2C_SeasonTeamRank, C2S_SeasonChampionTeamInfo,
    S2C_SeasonChampionTeamInfo, C2S_SeasonTeammateListInfo, S2C_SeasonTeammateListInfo, C2S_SeasonTeamKick>
    registered;

}  // namespace vobrk
