#include "game/account/answers/Answers.h"
#include "game/protocol/messages/OrderMessages.h"
#include "game/protocol/messages/RechargeMessages.h"

namespace vobrk::Answers {

namespace {

using Event = EventName::UserDataEvent;

template <class Reply>
void TakeFirstRecharge(UserDataManager& user, const Reply& reply) {
    S2C_FirstRechargeInfoData info = user.firstRechargeInfo;
    info.getType = reply.getType;
    info.day = reply.day;
    info.curHasBuy = reply.curHasBuy;
    user.SetFirstRechargeInfo(info);
    Mark("LobbyUI_FirstRecharge");
}

void Hear() {
    OnSuccess<S2C_FirstRechargeInfoData>([](auto& user, auto& reply) { TakeFirstRecharge(user, reply); });
    OnSuccess<S2C_FirstRechargeGetReward>([](auto& user, auto& reply) { TakeFirstRecharge(user, reply); });
    OnSuccess<S2C_FirstRechargeGetCumulativeInfo>([](auto& user, auto& reply) {
        user.isGetFirtRechargeCumulative = !reply.rewardDays.empty() && user.firstRechargeDay > 1;
        Mark("LobbyUI_FirstRecharge");
    });
    OnSuccess<S2C_MonthCardView>([](auto& user, auto& reply) {
        user.monthCardInfo = reply;
        user.strengthDataManager.RefreshMaxValue(reply.day);
        Mark("LobbyUI_MonthCard");
    });
    // Each slot's pack lies at its own place of the store.
    OnSuccess<S2C_RefreshGiftPack>([](auto& user, auto& reply) {
        user.giftPackRefreshViewArray = reply.giftpackRefreshArray;
        for (const S2C_GiftRefreshView& slot : reply.giftpackRefreshArray) {
            for (S2C_GiftPackData& pack : user.giftPackArray) {
                if (pack.ColumnType == slot.giftpack.ColumnType &&
                    pack.GiftPackIndex == slot.giftpack.GiftPackIndex)
                    pack = slot.giftpack;
            }
        }
        Mark("LobbyUI_GiftPack");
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
