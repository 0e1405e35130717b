#include <cmath>

#include "game/account/answers/Answers.h"
#include "game/account/connection/LogManager.h"
#include "game/protocol/messages/WeeklyActivityMessages.h"

namespace vobrk::Answers {

namespace {

// Reports the boxes that have just been won.
void Report(const UserDataManager& user, const S2C_WeeklyCardTurnInfo& now) {
    constexpr int ofBox = 30027, taken = 2;
    const auto &before = user.weeklyCardTurnInfo.boxStatus, &boxes = now.boxStatus;
    const int64_t left = user.weeklyActivityData.endTime - user.activityTime.CurrentUnixTime();
    const auto hours = std::lrint(static_cast<float>(left) / 3600);
    for (size_t i = 0; i < std::min(before.size(), boxes.size()); i++) {
        if (boxes[i] != taken || before[i] == taken) continue;
        LogManager::LogEventToServer(
            ofBox, {"0", std::to_string(now.curPage + 1), std::to_string(i + 1),
                    std::to_string(user.weeklyActivityData.weeklyActivityID), std::to_string(hours)});
    }
}

void HearGamesPicture() {
    OnSuccess<S2C_WeeklyCardTurnInfo>([](auto& user, auto& reply) {
        if (reply.isTurn) Report(user, reply);
        user.weeklyCardTurnInfo = reply;
        Mark("HuntingActivity_WeeklyActivity");
    });
}

const Hearer registered(&HearGamesPicture);

}  // namespace

}  // namespace vobrk::Answers
