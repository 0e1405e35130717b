#include <algorithm>
#include <utility>

#include "engine/base/Clock.h"
#include "game/account/answers/Answers.h"
#include "game/account/money/Rewards.h"
#include "game/config/tables/GiftPacks.h"
#include "game/core/SceneName.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/protocol/messages/OrderMessages.h"
#include "game/protocol/messages/RechargeMessages.h"
#include "game/protocol/messages/SignMessages.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/dialogs/ConfirmNotification.h"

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

// An offer that begins with the rank that the account has just reached opens by itself, unless the answer
// comes so late that the player has left the town.
void ShowNewOffer(const UserDataManager& user, const BaseProtocol::Ints& before) {
    if (!SceneName::IsLobby()) return;
    constexpr int64_t day = 86'400, justNow = 60;
    constexpr const char* panels[] = {"RecommendGiftNotification", "RecommendSingleGiftNotification",
                                      "NewChainGiftPackNotification"};
    const S2C_RecommendGift& offers = user.recommendGiftInfo;
    for (size_t i = 0; i < std::min(offers.pages.size(), offers.liveTime.size()); i++) {
        const auto* offer = GiftPackRecommendConfig::Instance->TryGet(offers.pages[i]);
        if (!offer || offer->PushLevel != user.hunterLevel) continue;
        const int64_t begun = offers.liveTime[i] - offer->LiveTime * day;
        if (user.activityTime.CurrentUnixTime() - begun > justNow ||
            std::ranges::count(before, offers.pages[i]) > 0)
            continue;
        const auto kind = static_cast<size_t>(offer->GiftpackType - 1);
        if (kind < std::size(panels)) UIPanelManager::ShowPanel(panels[kind]);
        return ConfirmNotification::StayOnTop();
    }
}

// Another device has bought it already.
void AskWhatIsBought(UserDataManager& user, const S2C_PaymentSuccessful& refusal) {
    if (!refusal.giftpackArray.empty()) {
        user.giftPackArray = refusal.giftpackArray;
        user.giftPacksToldAt = Clock::Seconds();
    }
    Send(C2S_FirstRechargeInfoData());
    Send(C2S_MonthCardView());
    Send(C2S_WartokenView());
    Send(C2S_MagicBoxManualView());
}

void HearGifts() {
    OnSuccess<S2C_FirstRechargeInfoData>([](auto& user, auto& reply) { TakeFirstRecharge(user, reply); });
    OnSuccess<S2C_FirstRechargeGetReward>([](auto& user, auto& reply) {
        TakeFirstRecharge(user, reply);
        UIUtils::NewOpenBox(reply.itemData);
    });
    OnSuccess<S2C_FirstRechargeGetCumulativeInfo>([](auto& user, auto& reply) {
        user.isGetFirtRechargeCumulative = !reply.rewardDays.empty() && user.firstRechargeDay > 1;
        Mark("LobbyUI_FirstRecharge");
    });
    OnSuccess<S2C_MonthCardView>([](auto& user, auto& reply) {
        user.monthCardInfo = reply;
        user.strengthDataManager.RefreshMaxValue(reply.day);
        Mark("LobbyUI_MonthCard");
    });
    // Each pack replaces the old one in the same place of the store.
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
        const S2C_RecommendGift before = std::exchange(user.recommendGiftInfo, reply);
        Mark("LobbyUI_RecommendGift1", "LobbyUI_RecommendGift3");
        Raise(Event::OnRecommendGift);
        ShowNewOffer(user, before.pages);
    });
    OnAny<S2C_PaymentSuccessful>([](auto& user, auto& reply) {
        if (reply.rtCode == ApiMessage::NotReached) return;
        if (!user.recommendGiftInfo.pages.empty()) Send(C2S_RecommendGift());
        if (reply.rtCode != ApiMessage::Success) return AskWhatIsBought(user, reply);
        Send(C2S_FirstRechargeGetCumulativeInfo());  // each day with a purchase is rewarded
    });
}

const Hearer registered(&HearGifts);

}  // namespace

}  // namespace vobrk::Answers
