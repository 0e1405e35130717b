#include <gmock/gmock.h>

#include "game/config/tables/LobbyShop.h"
#include "game/protocol/messages/BalanceMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/ShopMessages.h"
#include "service/Content.h"
#include "service/Goods.h"
#include "service/kit/Periods.h"
#include "tests/Ids.h"
#include "tests/service/Player.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

struct StoresTest : testing::Test {
    StoresTest() {
        LoadContent();
        player.Begin("abc");
        service.Step([&] { service.accounts.Credit(player.uid, diamond, 1000); });
    }
    S2C_ShopList List(const char* store = "MagicShop") {
        C2S_ShopList request;
        request.outsideShopConfig = store;
        player.Tell(request);
        return player.Told<S2C_ShopList>();
    }
    S2C_ShopBuy Buy(int slot, int64_t timeOfList, const char* store = "MagicShop") {
        C2S_ShopBuy request;
        request.outsideShopConfig = store;
        request.index = slot;
        request.curServerTime = timeOfList;
        player.Tell(request);
        return player.Told<S2C_ShopBuy>();
    }
    S2C_RefreshShop Restock() {
        C2S_RefreshShop request;
        request.outsideShopConfig = "MagicShop";
        request.curServerTime = now;
        player.Tell(request);
        return player.Told<S2C_RefreshShop>();
    }
    int Balance(int material) { return service.accounts.Balance(player.uid, material); }

    int64_t now = 1'700'000'000'000;
    Service service{{.file = "", .now = [this] { return now; }}};
    Player player{service};
};

TEST_F(StoresTest, EachSlotIsSoldOnceADay) {
    EXPECT_EQ(Buy(1, now).rtCode, 4001);  // nobody has looked yet
    const S2C_ShopList list = List();
    ASSERT_EQ(list.rtCode, 2001);
    ASSERT_EQ(list.shopDataArray.size(), 6u);
    EXPECT_GT(list.nextRefreshTime, now);
    const ShopData wanted = list.shopDataArray[1];
    const int owned = Balance(wanted.type);
    const S2C_ShopBuy bought = Buy(1, list.curServerTime);
    EXPECT_EQ(bought.rtCode, 2001);
    EXPECT_THAT(bought.type, ElementsAre(wanted.type));
    EXPECT_EQ(bought.shopData.num, -1);
    EXPECT_THAT(player.Told<S2C_RefreshPlayerData>().type, ElementsAre(diamond, wanted.type));
    EXPECT_EQ(Balance(diamond), 1000 - wanted.costNum);
    EXPECT_EQ(Balance(wanted.type), owned + wanted.num);
    for (int slot : {1, -1, 6, INT32_MAX}) EXPECT_NE(Buy(slot, now).rtCode, 2001) << slot;
    EXPECT_EQ(List().shopDataArray[1].num, -1);

    const int64_t yesterday = now;
    now = list.nextRefreshTime;
    EXPECT_GT(List().shopDataArray[1].num, 0);
    EXPECT_EQ(Buy(1, yesterday).rtCode, 4001);
    for (const char* store : {"no such store", "ForgingShop"}) EXPECT_NE(List(store).rtCode, 2001);
    service.profiles.Change(player.uid, [](S2C_Login& profile) { profile.hunterLevel = 99; });
    EXPECT_EQ(List("ForgingShop").rtCode, 2001);
}

TEST_F(StoresTest, SellsTwoTicketsAWeek) {
    constexpr int skyTickets = 4, token = 2096;
    service.Step([&] { service.accounts.Credit(player.uid, token, 1000); });
    std::vector<int> answers, shown;
    for (int day = 0; day < 5; day++, now += 86'400'000) {  // from Wednesday to the next Sunday
        shown.push_back(List("RewardShop").shopDataArray.at(skyTickets).num);
        answers.push_back(Buy(skyTickets, now, "RewardShop").rtCode);
    }
    now += 86'400'000;
    List("RewardShop");
    answers.push_back(Buy(skyTickets, now, "RewardShop").rtCode);
    EXPECT_THAT(shown, ElementsAre(1, 1, -1, -1, -1));
    EXPECT_THAT(answers, ElementsAre(2001, 2001, 4064, 4064, 4064, 2001));
}

TEST_F(StoresTest, OpensWhenNewTablesHaveFewerWares) {
    List();
    service.Step([&] { Periods::SetNumber(service, player.uid, "store MagicShop 4", Periods::Daily, 9); });
    EXPECT_EQ(List().rtCode, 2001);
}

TEST_F(StoresTest, RestockingBringsNoSecondGift) {
    List();
    EXPECT_EQ(Buy(0, now).rtCode, 2001);
    EXPECT_EQ(Buy(1, now).rtCode, 2001);
    const int before = Balance(diamond);
    std::vector<int> left;
    for (int i = 0; i < 3; i++) {
        const S2C_RefreshShop fresh = Restock();
        left.push_back(fresh.refreshTimeNumLeft);
        EXPECT_EQ(fresh.shopDataArray.at(0).num, -1);
        EXPECT_GT(fresh.shopDataArray.at(1).num, 0);
    }
    EXPECT_THAT(left, ElementsAre(2, 1, 0));
    EXPECT_EQ(Restock().rtCode, 4081);
    EXPECT_EQ(Balance(diamond), before - 20 - 40 - 80);
}

}  // namespace
