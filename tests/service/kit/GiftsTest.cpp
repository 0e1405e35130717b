#include <gmock/gmock.h>

#include "game/config/tables/GiftPacks.h"
#include "game/config/tables/Settings.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/OrderMessages.h"
#include "game/protocol/messages/RechargeMessages.h"
#include "game/protocol/messages/ShopMessages.h"
#include "game/protocol/messages/VitalityMessages.h"
#include "service/Content.h"
#include "service/Goods.h"
#include "service/kit/Packs.h"
#include "tests/Ids.h"
#include "tests/service/Player.h"

using namespace vobrk;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct GiftsTest : testing::Test {
    GiftsTest() {
        LoadContent();
        player.Begin("abc");
    }
    void Give(int material, int num) {
        service.Step([&] { Goods::Give(service, player.uid, material, "", num); });
    }
    int Balance(int material) { return service.accounts.Balance(player.uid, material); }
    void PassDays(int days) { now += days * int64_t{86'400'000}; }
    void Rank(int rank) {
        service.profiles.Change(player.uid, [&](S2C_Login& profile) { profile.hunterLevel = rank; });
    }

    template <class Reply, class Request>
    Reply Ask(const Request& request) {
        player.heard.clear();
        player.Tell(request);
        return player.Told<Reply>();
    }
    int Buy(int pack, int count = 1) {
        C2S_GiftVouchersExchange request;
        request.id = pack;
        request.num = count;
        return Ask<S2C_PaymentSuccessful>(request).rtCode;
    }
    int TakeFree(int pack) {
        C2S_GetGiftPackForFree request;
        request.giftpackID = pack;
        return Ask<S2C_OpenBox>(request).rtCode;
    }
    int TakeFirstRecharge(int box) {
        C2S_FirstRechargeGetReward request;
        request.boxId = box;
        return Ask<S2C_FirstRechargeGetReward>(request).rtCode;
    }
    S2C_RecommendGift Offers() { return Ask<S2C_RecommendGift>(C2S_RecommendGift()); }

    int64_t now = 1'700'000'000'000;
    Service service{{.file = "", .now = [this] { return now; }}};
    Player player{service};
};

TEST_F(GiftsTest, FreeOnesComeThriceADayOrOnce) {
    constexpr int daily = 1000001, welcome = 1000002;
    EXPECT_THAT((std::vector{TakeFree(daily), TakeFree(daily), TakeFree(daily), TakeFree(daily)}),
                ElementsAre(done, done, done, ApiMessage::NoneLeft));
    const auto slots = player.Told<S2C_RefreshGiftPack>().giftpackRefreshArray;
    ASSERT_EQ(slots.size(), 3u);
    EXPECT_EQ(slots[0].refreshNum, 0);
    EXPECT_EQ(slots[1].refreshNum, 1);
    EXPECT_EQ(TakeFree(welcome), done);
    PassDays(1);
    EXPECT_EQ(TakeFree(welcome), ApiMessage::NoneLeft);
    EXPECT_EQ(TakeFree(daily), done);
    EXPECT_EQ(Balance(crystal), 4 * 2);
}

TEST_F(GiftsTest, AnotherPackTakesASlotForAPrice) {
    auto refresh = [&](int slot) {
        C2S_RefreshGiftPack request;
        request.giftpackIndex = slot;
        return Ask<S2C_RefreshGiftPack>(request);
    };
    auto packIn = [](const S2C_RefreshGiftPack& reply) {
        return reply.giftpackRefreshArray.at(2).giftpack.gifpackID;
    };
    EXPECT_EQ(refresh(13).rtCode, ApiMessage::NotEnough);
    EXPECT_NE(refresh(13).dgMessage, "");
    Give(crystal, 100);
    const int first = packIn(refresh(13)), second = packIn(refresh(13));
    EXPECT_NE(first, second);
    EXPECT_EQ(Balance(crystal), 85);
    for (int slot : {13, 11, 14, -1})
        EXPECT_EQ(refresh(slot).rtCode, slot == 13 ? ApiMessage::NoRefreshLeft : ApiMessage::WrongRequest);
    Give(voucher, 5);
    EXPECT_EQ(Buy(first), ApiMessage::NotOpen);  // it isn't there any more
    EXPECT_EQ(Buy(second), done);
    EXPECT_EQ(Buy(second), ApiMessage::NoneLeft);

    // Nobody pays to get a pack that is sold out.
    for (int day = 0; day < 3; day++) {
        PassDays(1);
        EXPECT_NE(packIn(refresh(13)), second);
    }
    PassDays(1);
    EXPECT_EQ(Buy(packIn(refresh(13))), done);
    for (int day = 0; day < 3; day++) {
        PassDays(1);
        refresh(13);  // to the last one, unless it is there
        EXPECT_EQ(refresh(13).rtCode, ApiMessage::NoRefreshLeft);
    }
}

TEST_F(GiftsTest, PacksOfARankWaitForIt) {
    const auto& packs = *BaseSettingConfig::Instance->Get("LobbyLevelGiftID");
    Give(voucher, 20);
    for (int pack : {packs.Value3.at(2), packs.Value4.at(2)}) {
        Rank(3);
        EXPECT_EQ(Buy(pack), ApiMessage::WrongRequest);
        Rank(4);
        EXPECT_EQ(Buy(pack), done);
    }
}

TEST_F(GiftsTest, MonthCardsBringABoxEachDayUntilTheyEnd) {
    constexpr int firstWeek = 1000013, week = 1000014;
    auto claim = [&] { return Ask<S2C_OpenBox>(C2S_MonthCardGain()).rtCode; };
    auto view = [&] { return Ask<S2C_MonthCardView>(C2S_MonthCardView()); };
    Give(voucher, 10);
    EXPECT_EQ(claim(), ApiMessage::WrongRequest);
    view();
    EXPECT_EQ(player.Told<S2C_RefreshVitality>().vitalityData.curVitality, 60);
    EXPECT_EQ(Buy(firstWeek), done);
    view();
    EXPECT_EQ(player.Told<S2C_RefreshVitality>().vitalityData.curVitality, 80);
    EXPECT_EQ(Buy(firstWeek), ApiMessage::NoneLeft);  // cheaper but once, also from another device
    EXPECT_EQ(Balance(voucher), 9);
    EXPECT_EQ(claim(), done);
    EXPECT_EQ(claim(), ApiMessage::Taken);
    EXPECT_EQ(view().boxState, 2);
    PassDays(3);
    EXPECT_EQ(view().day, 4);
    EXPECT_EQ(Buy(week), done);
    EXPECT_EQ(view().day, 11);
    EXPECT_THAT(view().buyNum, ElementsAre(2, 0));
    PassDays(10);
    EXPECT_EQ(claim(), done);
    PassDays(1);
    EXPECT_EQ(view().day, 0);
    EXPECT_EQ(claim(), ApiMessage::WrongRequest);
    EXPECT_EQ(Balance(crystal), 10 + 10 + 5 + 5);
}

TEST_F(GiftsTest, FirstPurchasesAreMadeInOrderAndBringThreeDays) {
    constexpr int first = 1000000, second = 13003000;
    Give(voucher, 10);
    EXPECT_EQ(Buy(second), ApiMessage::WrongRequest);
    EXPECT_EQ(TakeFirstRecharge(3112), ApiMessage::WrongRequest);
    EXPECT_EQ(Buy(first), done);
    EXPECT_EQ(Buy(first), ApiMessage::NoneLeft);
    EXPECT_THAT((std::vector{TakeFirstRecharge(3112), TakeFirstRecharge(3112), TakeFirstRecharge(3115)}),
                ElementsAre(done, 4043, ApiMessage::WrongRequest));
    PassDays(1);
    EXPECT_EQ(Buy(second), done);
    PassDays(5);
    for (int i = 0; i < 3; i++) EXPECT_EQ(TakeFirstRecharge(3115), done);
    EXPECT_NE(TakeFirstRecharge(3115), done);
    const auto info = Ask<S2C_FirstRechargeInfoData>(C2S_FirstRechargeInfoData());
    EXPECT_THAT(info.getType, ElementsAre(1, 0, 0, 1, 1, 1, 0, 0, 0));
    EXPECT_EQ(info.day, 3);
    EXPECT_EQ(info.curHasBuy, 2);

    // Two days with purchases, whatever was bought.
    const auto days = Ask<S2C_FirstRechargeGetCumulativeInfo>(C2S_FirstRechargeGetCumulativeInfo());
    EXPECT_THAT(days.rewardDays, ElementsAre(1, 2));
    const int before = Balance(crystal);
    for (int i = 0; i < 2; i++) player.Tell(C2S_FirstRechargeGetCumulativeReward());
    EXPECT_EQ(Balance(crystal), before + 10);
    EXPECT_THAT(player.Told<S2C_FirstRechargeGetCumulativeInfo>().rewardDays, IsEmpty());
}

TEST_F(GiftsTest, OffersAreSoldInOrderAndReallyEnd) {
    constexpr int first = 1000060, second = 1000061, third = 1000062, gift = 3101;
    Give(voucher, 20);
    EXPECT_THAT(Offers().pages, IsEmpty());
    EXPECT_EQ(Buy(first), ApiMessage::NotOpen);
    Rank(12);
    EXPECT_THAT(Offers().pages, ElementsAre(1, 2, 3));
    EXPECT_EQ(Buy(second), ApiMessage::WrongRequest);
    EXPECT_EQ(Buy(first), done);
    EXPECT_EQ(Buy(second), done);
    EXPECT_THAT(Offers().paidIndex, ElementsAre(0, 0, 2));

    C2S_GetChainGiftPackRewardForFree request;
    request.giftPackId = gift;
    EXPECT_THAT(Offers().freeGiftStatesArray.at(0).states, ElementsAre(1, 1, 0));  // came with their packs
    EXPECT_EQ(Ask<S2C_OpenBox>(request).rtCode, done);
    EXPECT_EQ(Ask<S2C_OpenBox>(request).rtCode, ApiMessage::WrongRequest);
    EXPECT_THAT(Offers().freeGiftStatesArray.at(0).states, Each(1));
    C2S_RecommendGiftFree free;
    for (int page : {1, 2, 3, 4, -1}) {
        free.page = page;
        EXPECT_EQ(Ask<S2C_OpenBox>(free).rtCode, ApiMessage::WrongRequest);
    }

    PassDays(7);
    EXPECT_THAT(Offers().pages, IsEmpty());
    EXPECT_EQ(Buy(third), ApiMessage::NotOpen);
}

}  // namespace
