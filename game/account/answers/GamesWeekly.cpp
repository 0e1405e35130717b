#include "game/account/answers/Answers.h"
#include "game/protocol/messages/WeeklyActivityMessages.h"

namespace vobrk::Answers {

namespace {

void HearGamesWeekly() {
    OnSuccess<S2C_OpenWeeklyActivityView>([](auto& user, auto& reply) {
        user.weeklyActivityData = reply;
        Mark("HuntingActivity_WeeklyActivity");
    });
    OnSuccess<S2C_WeeklyLuckyTurntableInfo>([](auto& user, auto& reply) {
        user.weeklyLuckyTurntableInfo = reply;
        Mark("HuntingActivity_WeeklyActivity");
    });
}

const Hearer registered(&HearGamesWeekly);

}  // namespace

}  // namespace vobrk::Answers
