#include "game/protocol/messages/WeeklyActivityMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_OpenWeeklyActivityView)
MESSAGE_BODY(S2C_OpenWeeklyActivityView)
MESSAGE_BODY(C2S_WeeklyGamePlay)
MESSAGE_BODY(S2C_WeeklyGoldMineInfo)
MESSAGE_BODY(C2S_WeeklyGoldMineWork)
MESSAGE_BODY(C2S_WeeklyGoldMineJump)
MESSAGE_BODY(C2S_WeeklyActivityGetExpReward)
MESSAGE_BODY(S2C_WeeklyLuckyTurntableInfo)
MESSAGE_BODY(C2S_WeeklyRequestLotteryData)
MESSAGE_BODY(C2S_WeeklyRequestLotteryBoxData)
MESSAGE_BODY(S2C_WeeklyCardTurnInfo)
MESSAGE_BODY(C2S_WeeklyRequestTurnCard)
MESSAGE_BODY(C2S_WeeklyRequestTurnCardBox)
MESSAGE_BODY(C2S_WeeklyRequestCardPage)

}  // namespace vobrk
