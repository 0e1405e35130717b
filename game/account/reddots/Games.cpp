// Marks of the small games.
#include "game/account/reddots/Waiting.h"
#include "game/config/tables/Activities.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/protocol/messages/WeeklyActivityMessages.h"

namespace vobrk {

namespace {

using namespace Waiting;

bool HasNextCardPage() {
    const S2C_ActivityFlipCardInfo& cards = User().activityFlipCardInfo;
    const auto pages = std::ranges::count(FlipCardTurnConfig::Instance->rowList(), cards.season,
                                          &FlipCardTurnConfigRow::Season);
    return cards.season >= 1 && cards.curPage < pages &&
           std::ranges::all_of(cards.boxStatus, [](int state) { return state == 2; });
}

const RedDotCondition registered[] = {
    {"WeeklyActivityGamePlay",
     [] {
         const int game = User().weeklyActivityData.weeklyActivityID;
         const bool isWheel = game == 2 || game == 3;  // another game's boxes are opened at once
         return isWheel && HasReady(User().weeklyLuckyTurntableInfo.boxStatus);
     }},
    {"WeeklyActivityTask",
     [] {
         const S2C_OpenWeeklyActivityView& activity = User().weeklyActivityData;
         return HasFinished(activity.weeklyTaskData) || HasReady(activity.boxStateArray);
     }},
    {"WeeklyActivityGiftPack", [] { return HasFreePack(User().weeklyActivityData.weeklyGiftpackData); }},
    {"ActivityFlipCardRed",
     [] { return HasFreePack(User().activityFlipCardInfo.giftpackData) || HasNextCardPage(); }},
};

}  // namespace

}  // namespace vobrk
