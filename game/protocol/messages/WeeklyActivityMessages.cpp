#include "game/protocol/messages/WeeklyActivityMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<C2S_OpenWeeklyActivityView, S2C_OpenWeeklyActivityView, C2S_WeeklyGamePlay,
                              S2C_WeeklyGoldMineInfo, C2S_WeeklyGoldMineWork, C2S_WeeklyGoldMineJump,
                              C2S_WeeklyActivityGetExpReward, S2C_WeeklyLuckyTurntableInfo,
                              C2S_WeeklyRequestLotteryData, C2S_WeeklyRequestLotteryBoxData,
                              S2C_WeeklyCardTurnInfo, C2S_WeeklyRequestTurnCard, C2S_WeeklyRequestTurnCardBox,
                              C2S_WeeklyRequestCardPage>
    registered;

}  // namespace vobrk
