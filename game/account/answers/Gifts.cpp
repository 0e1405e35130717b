#include "game/account/answers/Answers.h"
#include "game/protocol/messages/OrderMessages.h"
#include "game/protocol/messages/RechargeMessages.h"

namespace vobrk::Answers {

namespace {

using Event = EventName::UserDataEvent;

template <class Reply>
void TakeFirstRecharge(UserDataManager& user, const Reply& reply) {
    user.DeriveFirstRecharge(reply.getType, reply.day, reply.curHasBuy);
    Mark("LobbyUI_FirstRecharge");
}

void Hear() {
    OnSuccess<S2C_FirstRechargeInfoData>([](auto& user, auto& reply) { TakeFirstRecharge(user, reply); });
    OnSuccess<S2C_FirstRechargeGetReward>([](auto& user, auto& reply) { TakeFirstRecharge(user, reply); });
    OnSuccess<S2C_FirstRechargeGetCumulativeInfo>([](auto& user, auto& reply) {
        user.isGetFirtRechargeCumulative = !reply.rewardDays.empty() && user.firstRechargeDay > 1;
        Mark("LobbyUI_FirstRecharge");
    });
    OnSuccess<S2C_RecommendGift>([](auto& user, auto& reply) {
        user.recommendGiftInfo = reply;
        Mark("LobbyUI_RecommendGift1", "LobbyUI_RecommendGift3");
        Raise(Event::OnRecommendGift);
    });
}

const Hearer gifts(&Hear);

}  // namespace

}  // namespace vobrk::Answers
