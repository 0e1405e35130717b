#include <gmock/gmock.h>

#include "game/config/tables/Effects.h"
#include "game/config/tables/Profile.h"
#include "game/protocol/messages/AnniversaryMessages.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/protocol/messages/ShopMessages.h"
#include "service/Content.h"
#include "service/Goods.h"
#include "service/kit/Calendar.h"
#include "tests/Ids.h"
#include "tests/game/config/TableRows.h"
#include "tests/service/Player.h"
#include "tests/service/RestoredTables.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

constexpr int coin = 2096, candy = 1243;
constexpr int skin = 9, ark = 21, emoji = 34;

struct ExchangesTest : testing::Test {
    RestoredTables tables;
    ExchangesTest() {
        LoadContent();
        player.Begin("abc");
        service.Step([&] {
            for (int material : {crystal, coin, candy, iron})
                service.accounts.Credit(player.uid, material, 500);
        });
    }
    int Balance(int material) { return service.accounts.Balance(player.uid, material); }
    int Look(int type, const std::string& config) {
        C2S_ExplicitItemExchange request;
        request.type = type;
        request.config = config;
        player.Tell(request);
        return player.Told<S2C_ExplicitItemExchange>().rtCode;
    }
    S2C_ActivityExchange Exchange(int event, int ware, int num = 1) {
        C2S_ActivityExchange request;
        request.taskId = event;
        request.exchangeIndex = ware;
        request.exchangeNum = num;
        player.Tell(request);
        return player.Told<S2C_ActivityExchange>();
    }
    int Replace(int type, int num, int box) {
        C2S_Replacement request;
        request.type = type;
        request.num = num;
        request.boxID = box;
        player.Tell(request);
        return player.Told<S2C_OpenBox>().rtCode;
    }
    int Prize(int id) {
        C2S_AnniversaryExchangeReward request;
        request.index = id;
        player.Tell(request);
        return player.Told<S2C_AnniversaryExchangeReward>().rtCode;
    }
    void WaitFor(bool isAnniversary) {
        while (Calendar::Find(service, player.uid, "11").has_value() != isAnniversary) now += 86'400'000;
    }

    int64_t now = 1'700'000'000'000;
    Service service{{.file = "", .now = [this] { return now; }}};
    Player player{service};
};

TEST_F(ExchangesTest, LooksAreBoughtOnceAndOnlyWhereTheyAreShown) {
    LoadRows<PlayerEmojiConfig>(
        {{{"ID", "Wave"}, {"IsExplicitShow", "1"}, {"ExplicitMoneyType", "4"}, {"ExplicitMoneyNum", "40"}},
         {{"ID", "Secret"}}});
    LoadRows<ShipEffectConfig>({{{"ID", "Ship"},
                                 {"ShipItemEffectID", "Hull;Deck;Rail"},
                                 {"IsExplicitShow", "1"},
                                 {"ExplicitMoneyType", "4"},
                                 {"ExplicitMoneyNum", "100"}}});
    EXPECT_THAT((std::vector{Look(emoji, "Wave"), Look(emoji, "Wave"), Look(emoji, "Secret")}),
                ElementsAre(2001, 4064, 4001));
    service.Step([&] { Goods::Give(service, player.uid, ark, "Hull", 1); });
    EXPECT_THAT((std::vector{Look(ark, "Ship"), Look(ark, "Ship"), Look(ark, "Rail"), Look(crystal, "")}),
                ElementsAre(2001, 4064, 4001, 4001));
    EXPECT_EQ(Balance(crystal), 500 - 40 - 100);
    EXPECT_EQ(Look(skin, "Old1"), 4001);  // nobody there to wear it
    service.Step([&] {
        Goods::Give(service, player.uid, 8, "Old", 1);
        service.accounts.Credit(player.uid, crystal, 2000);
    });
    EXPECT_EQ(Look(skin, "Old1"), 2001);
}

TEST_F(ExchangesTest, EventsHaveSomeOfEachWareAWeek) {
    std::vector<int> left;
    for (int i = 0; i < 3; i++) left.push_back(Exchange(14, 0).remainNum.at(0));
    EXPECT_THAT(left, ElementsAre(2, 1, 0));
    EXPECT_EQ(Exchange(14, 0).rtCode, 4064);
    EXPECT_EQ(Balance(scroll), 3);
    EXPECT_EQ(Balance(coin), 500 - 3 * 20);
    for (int ware : {-1, 4, INT32_MAX}) EXPECT_EQ(Exchange(14, ware).rtCode, 4001);
    for (int num : {-1, 0, 2}) EXPECT_EQ(Exchange(14, 1, num).rtCode, 4001);
    for (int event : {0, 1, 121}) EXPECT_EQ(Exchange(event, 0).rtCode, 4001) << event;
    now += 7 * int64_t{86'400'000};
    EXPECT_EQ(Exchange(14, 0).rtCode, 2001);
}

TEST_F(ExchangesTest, TheAnniversaryPaysInItsWeekOnly) {
    WaitFor(false);
    EXPECT_EQ(Prize(4), 4001);
    EXPECT_EQ(Exchange(110, 0).rtCode, 4001);
    WaitFor(true);
    EXPECT_THAT((std::vector{Prize(4), Prize(4), Prize(5), Prize(99)}), ElementsAre(2001, 4064, 4001, 4001));
    EXPECT_EQ(Balance(candy), 490);
    EXPECT_EQ(Exchange(110, 0).remainNum.at(0), 0);  // one head is enough
    EXPECT_EQ(Exchange(110, 0).rtCode, 4064);
}

TEST_F(ExchangesTest, SpareMaterialsGoForTheBoxThatIsOffered) {
    EXPECT_THAT((std::vector{Replace(iron, 20, 3080), Replace(iron, 1, 3080), Replace(iron, 20, 2201),
                             Replace(iron, -20, 3080)}),
                ElementsAre(2001, 4001, 4001, 4001));
    EXPECT_EQ(Balance(iron), 480);
    EXPECT_EQ(Balance(coin), 510);
}

}  // namespace
