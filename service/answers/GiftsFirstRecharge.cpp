// Three packs that are bought in their order, each with a box on three days. Also rewards for days on which
// something was bought.
#include <algorithm>
#include <cstdlib>

#include "game/config/SpecialPacks.h"
#include "game/config/tables/Funds.h"
#include "game/config/tables/Settings.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/RechargeMessages.h"
#include "service/Goods.h"
#include "service/kit/Answer.h"
#include "service/kit/Claims.h"
#include "service/kit/Packs.h"

namespace vobrk {

namespace {

using Periods::Daily, Periods::Ever;

using FirstPurchases::packs, FirstPurchases::days;

constexpr const char* begun = "first purchase";  // the day of the first purchase
constexpr const char* dayBoxes = "first purchase ";
constexpr const char* purchaseDays = "days with purchases";
constexpr const char* purchaseRewards = "rewards for days with purchases";

int TiersBought(Service& service, const std::string& uid) {
    int count = 0;
    while (count < std::ssize(packs) && Packs::Left(service, uid, packs[count]) == 0) count++;
    return count;
}

// From 1 on; 0 before anything is bought.
int DayOf(Service& service, const std::string& uid) {
    const int64_t first = Periods::Number(service, uid, begun, Ever);
    if (first == 0) return 0;
    const int64_t since = std::abs(Periods::Of(Daily, service.Now()) - first);  // the clock may be set back
    return static_cast<int>(std::min<int64_t>(since + 1, days));
}

template <class Reply>
void Fill(Service& service, const std::string& uid, Reply& reply) {
    reply.getType = {};
    for (int tier = 0; tier < std::ssize(packs); tier++) {
        for (int state : Claims::States(service, uid, dayBoxes + std::to_string(tier), days, days))
            reply.getType.push_back(state == Claims::Taken);
    }
    reply.day = DayOf(service, uid);
    reply.curHasBuy = TiersBought(service, uid);
}

// The client names the tier by one of its boxes. The earliest day that is due is taken.
S2C_OpenBox TakeDay(Service& service, const std::string& uid, int box) {
    for (int tier = 0; tier < TiersBought(service, uid); tier++) {
        const std::vector<int>& boxes = FirstPurchases::BoxesOf(tier);
        if (std::ranges::count(boxes, box) == 0) continue;
        const std::string name = dayBoxes + std::to_string(tier);
        const int due = DayOf(service, uid);
        const auto states = Claims::States(service, uid, name, due, due);
        const auto day = std::ranges::find(states, Claims::Ready) - states.begin();
        Claims::Take(service, uid, name, static_cast<int>(day), due);
        return Packs::OpenOrWorth(service, uid, boxes.at(static_cast<size_t>(day)));
    }
    throw Refused{ApiMessage::WrongRequest};
}

void OnInfo(Service& service, Session& session, const C2S_FirstRechargeInfoData&) {
    S2C_FirstRechargeInfoData reply;
    reply.rtCode = ApiMessage::Success;
    Fill(service, session.uid, reply);
    Tell(session, reply);
}

void OnGetReward(Service& service, Session& session, const C2S_FirstRechargeGetReward& request) {
    S2C_FirstRechargeGetReward reply;
    if (Answer(service, session, reply, [&] {
            reply.itemData = TakeDay(service, session.uid, request.boxId);
            Fill(service, session.uid, reply);
        }))
        Goods::TellBalances(service, session, reply.itemData);
}

// --- Days with purchases

S2C_FirstRechargeGetCumulativeInfo DaysOf(Service& service, const std::string& uid) {
    S2C_FirstRechargeGetCumulativeInfo info;
    info.rtCode = ApiMessage::Success;
    info.rechargeDay = static_cast<int>(Periods::Number(service, uid, purchaseDays, Ever));
    const auto& rows = NewFirstRechargeLoginRewardConfig::Instance->rowList();
    const auto states =
        Claims::States(service, uid, purchaseRewards, info.rechargeDay, static_cast<int>(rows.size()));
    for (size_t i = 0; i < rows.size(); i++)
        if (states[i] == Claims::Ready) info.rewardDays.push_back(rows[i].ID);
    return info;
}

void OnCumulativeInfo(Service& service, Session& session, const C2S_FirstRechargeGetCumulativeInfo&) {
    Tell(session, DaysOf(service, session.uid));
}

S2C_OpenBox TakeAllDays(Service& service, const std::string& uid) {
    const auto& rows = NewFirstRechargeLoginRewardConfig::Instance->rowList();
    const auto reached = std::min<int64_t>(Periods::Number(service, uid, purchaseDays, Ever),
                                           static_cast<int64_t>(rows.size()));
    std::vector<Goods::Good> goods;
    for (int place : Claims::TakeAll(service, uid, purchaseRewards, static_cast<int>(reached))) {
        const auto& row = rows[static_cast<size_t>(place)];
        for (auto& good : Goods::GoodsOf(row.RewardType, row.RewardConfig, row.RewardNum))
            goods.push_back(good);
    }
    return Goods::Give(service, uid, goods);
}

void OnCumulativeReward(Service& service, Session& session, const C2S_FirstRechargeGetCumulativeReward&) {
    S2C_OpenBox reply;
    if (Answer(service, session, reply, [&] { reply = TakeAllDays(service, session.uid); }))
        Goods::TellBalances(service, session, reply);
    Tell(session, DaysOf(service, session.uid));
}

const MessageHandler info(&OnInfo), getReward(&OnGetReward), cumulativeInfo(&OnCumulativeInfo),
    cumulativeReward(&OnCumulativeReward);

// --- Purchases

const Packs::PackRule inOrder(
    {.isAbout = [](auto& pack) { return std::ranges::count(packs, pack.ID) > 0; },
     .onGiven =
         [](auto& service, auto& uid, auto&, int) {
             if (DayOf(service, uid) == 0)
                 Periods::SetNumber(service, uid, begun, Ever, Periods::Of(Daily, service.Now()));
         },
     .isNext = [](auto& service, auto& uid,
                  auto& pack) { return pack.ID == packs[TiersBought(service, uid)]; }});

const Packs::PackRule paidPacks({.isAbout = [](auto& pack) { return pack.Price > 0; },
                                 .onGiven =
                                     [](auto& service, auto& uid, auto&, int) {
                                         if (Periods::Add(service, uid, "purchases", Daily) == 1)
                                             Periods::Add(service, uid, purchaseDays, Ever);
                                     }});

const LoginPart firstRecharge([](Service& service, const std::string& uid, S2C_Login& login) {
    login.firstRechargeInfoData.rtCode = ApiMessage::Success;
    Fill(service, uid, login.firstRechargeInfoData);
});

}  // namespace

}  // namespace vobrk
