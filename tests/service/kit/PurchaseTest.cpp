#include <gmock/gmock.h>

#include <sys/wait.h>
#include <unistd.h>

#include "engine/platform/SaveFiles.h"
#include "game/config/tables/GiftPacks.h"
#include "game/protocol/messages/BalanceMessages.h"
#include "game/protocol/messages/RunMessages.h"
#include "game/protocol/messages/ShopMessages.h"
#include "service/Content.h"
#include "service/Goods.h"
#include "service/kit/Packs.h"
#include "service/kit/Sale.h"
#include "tests/Ids.h"
#include "tests/TestFolder.h"
#include "tests/game/config/TableRows.h"
#include "tests/service/Player.h"
#include "tests/service/RestoredTables.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

struct PurchaseTest : testing::Test {
    RestoredTables tables;
    PurchaseTest() {
        LoadContent();
        LoadRows<GiftpackConfig>(
            {{{"ID", "1"}, {"Type", "4"}, {"Num", "60"}, {"Price", "100"}, {"PayNum", "-1"}},
             {{"ID", "2"},
              {"Type", "4;25"},
              {"Config", ";12000"},
              {"Num", "5;1"},
              {"Price", "300"},
              {"PayNum", "1"}},
             {{"ID", "3"}, {"Type", "4"}, {"Num", "7"}, {"PayNum", "1"}},
             {{"ID", "4"}, {"Type", "4"}, {"Num", "7"}, {"PayNum", "-1"}}});
        player.Begin("abc");
        other.Begin("def");
    }
    int Balance(int material) { return service.accounts.Balance(player.uid, material); }
    void Give(int material, int num) {
        service.Step([&] { Goods::Give(service, player.uid, material, "", num); });
    }

    static S2C_PaymentSuccessful ByVouchers(Player& who, int pack, int num) {
        C2S_GiftVouchersExchange request;
        request.id = pack;
        request.num = num;
        who.Tell(request);
        return who.Told<S2C_PaymentSuccessful>();
    }
    static std::string Order(Player& who, int pack, int num) {
        C2S_PlaceAnOrder request;
        request.gifpackID = pack;
        request.gifpackNum = num;
        who.Tell(request);
        return who.Told<S2C_PlaceAnOrder>().orderNumber;
    }
    static S2C_PaymentSuccessful Confirm(Player& who, const std::string& order) {
        C2S_PaymentSuccessful request;
        request.orderNumber = order;
        who.Tell(request);
        return who.Told<S2C_PaymentSuccessful>();
    }
    int TakeFree(int pack) {
        C2S_GetGiftPackForFree request;
        request.giftpackID = pack;
        player.Tell(request);
        return player.Told<S2C_OpenBox>().rtCode;
    }

    int64_t now = 1'700'000'000'000;
    Service service{{.file = "", .now = [this] { return now; }}};
    Player player{service}, other{service};
};

TEST_F(PurchaseTest, VouchersPayForPacks) {
    Give(voucher, 5);
    const auto paid = ByVouchers(player, 2, 1);
    EXPECT_EQ(paid.rtCode, 2001);
    // Everybody has that frame: it comes as crystals.
    EXPECT_THAT(paid.typeArray, ElementsAre(crystal, crystal, voucher));
    EXPECT_THAT(paid.numArray, ElementsAre(5, 20, -3));
    ASSERT_EQ(paid.giftpackArray.size(), 4u);
    EXPECT_EQ(paid.giftpackArray[1].lavebuyNum, 0);
    EXPECT_EQ(ByVouchers(player, 2, 1).rtCode, 4064);
    EXPECT_EQ(ByVouchers(player, 1, 3).rtCode, 4053);
    EXPECT_EQ(ByVouchers(player, 1, 2).rtCode, 2001);
    EXPECT_EQ(Balance(crystal), 145);
    EXPECT_EQ(Balance(voucher), 0);
    EXPECT_THAT((std::vector{TakeFree(3), TakeFree(3), TakeFree(4), TakeFree(1)}),
                ElementsAre(2001, 4064, 4001, 4001));
}

TEST_F(PurchaseTest, AnOrderIsDeliveredOnceItIsPaid) {
    const std::string order = Order(player, 1, 2);
    ASSERT_FALSE(order.empty());
    EXPECT_EQ(Confirm(player, order).rtCode, 4043);
    now += int64_t{20} * 86'400'000;  // the channel takes its time
    for (int i = 0; i < 2; i++) service.Step([&] { Packs::NotePaid(service, order); });
    EXPECT_EQ(Confirm(other, order).rtCode, 4043);
    EXPECT_THAT(Confirm(player, order).numArray, ElementsAre(120));
    service.Step([&] { Packs::NotePaid(service, order); });
    const auto again = Confirm(player, order);
    EXPECT_EQ(again.rtCode, 2001);
    EXPECT_TRUE(again.numArray.empty());
    EXPECT_EQ(Balance(crystal), 120);

    // The game ends before it hears of the next one.
    const std::string lost = Order(player, 1, 1);
    service.Step([&] { Packs::NotePaid(service, lost); });
    for (int delivered : {60, 0}) {
        player.Login({{"loginType", "-1"}, {"uid", player.uid}, {"did", "abc"}});
        const auto late = player.Told<S2C_PaymentSuccessful>();
        EXPECT_EQ(late.numArray.empty() ? 0 : late.numArray[0], delivered);
    }
    // The game asks no longer when the channel's server reports it.
    player.Tell(C2S_PlaySceneState());
    const std::string late = Order(player, 1, 1);
    service.Step([&] { Packs::NotePaid(service, late); });
    now += 60'000;
    service.Update();
    EXPECT_THAT(player.Told<S2C_PaymentSuccessful>().numArray, ElementsAre(60));
    EXPECT_EQ(Balance(crystal), 240);
    EXPECT_EQ(Order(player, 3, 1), "");
    EXPECT_EQ(Order(player, 1, -1), "");

    // Newer tables may lack its pack for a while.
    const std::string kept = Order(player, 1, 1);
    service.Step([&] { Packs::NotePaid(service, kept); });
    for (const char* pack : {"9", "1"}) {
        LoadRows<GiftpackConfig>({{{"ID", pack}, {"Type", "4"}, {"Num", "60"}, {"Price", "100"}}});
        now += 60'000;
        service.Update();
        EXPECT_EQ(player.Told<S2C_PaymentSuccessful>().rtCode, *pack == '1' ? 2001 : 0);
    }
    EXPECT_EQ(Balance(crystal), 300);
}

TEST_F(PurchaseTest, WhatTwoDevicesPayForAtOnceIsGivenOnce) {
    const std::string orders[] = {Order(player, 2, 1), Order(player, 2, 1)};
    for (auto& order : orders) service.Step([&] { Packs::NotePaid(service, order); });
    EXPECT_THAT(Confirm(player, orders[0]).typeArray, ElementsAre(crystal, crystal));
    const auto second = Confirm(player, orders[1]);
    EXPECT_EQ(second.rtCode, 2001);
    EXPECT_THAT(second.typeArray, ElementsAre(voucher));
    EXPECT_THAT(second.numArray, ElementsAre(3));
    EXPECT_EQ(Balance(crystal), 25);
    EXPECT_EQ(Balance(voucher), 3);
}

TEST_F(PurchaseTest, RulesOfPacksHoldBeforeTheirPriceIsPaid) {
    static bool isOpen;
    static int given;
    isOpen = false;
    given = 0;
    Packs::PackRule::All().push_back({.isAbout = [](auto& pack) { return pack.ID == 1; },
                                      .isOpen = [](auto&...) { return isOpen; },
                                      .onGiven = [](auto&, auto&, auto&, int count) { given += count; }});
    Give(voucher, 5);
    const auto refused = ByVouchers(player, 1, 1);
    EXPECT_EQ(refused.rtCode, 4060);
    EXPECT_EQ(refused.giftpackArray.size(), 3u);
    EXPECT_EQ(Balance(voucher), 5);
    isOpen = true;
    EXPECT_EQ(ByVouchers(player, 1, 3).rtCode, 2001);
    EXPECT_EQ(given, 3);
    Packs::PackRule::All().pop_back();
}

TEST_F(PurchaseTest, AKilledPurchaseIsThereWithItsPriceOrNotAtAll) {
    constexpr int kills = 50, price = 3, much = 1'000'000;
    TestFolder folder;
    SaveFiles::SetRoot(folder.path);
    const Sale::Offer offer{.prices = {{0, price}, {dust, 1}},
                            .goods = {{crystal, "", 2}, {1, "", 5}},
                            .name = "ware",
                            .limit = much};
    std::string uid;
    {
        Service first;
        uid = first.accounts.Add({});
        first.Step([&] {
            for (int material : {0, dust}) first.accounts.Credit(uid, material, much);
        });
    }
    int64_t bought = 0;
    for (int i = 0; i < kills; i++) {
        int purchases[2];
        ASSERT_EQ(pipe(purchases), 0);
        pid_t child = fork();
        if (child == 0) {
            Service mine;
            while (mine.Step([&] { Sale::Buy(mine, uid, offer); }) == 2001)
                if (write(purchases[1], "", 1) != 1) break;
            _exit(1);
        }
        close(purchases[1]);
        // Every second one has bought something by then, however slow the machine is.
        char one;
        if (i % 2 == 1) {
            ASSERT_EQ(read(purchases[0], &one, 1), 1);
        }
        usleep(static_cast<useconds_t>(Goods::DrawNumber(5'000, 40'000)));
        kill(child, SIGKILL);
        int status;
        waitpid(child, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status));
        close(purchases[0]);

        Service after;
        const int64_t count = Periods::Number(after, uid, "ware", Periods::Ever);
        EXPECT_GE(count, bought);
        bought = count;
        EXPECT_EQ(after.accounts.Balance(uid, 0), much - price * count);
        EXPECT_EQ(after.accounts.Balance(uid, dust), much - count);
        EXPECT_EQ(after.accounts.Balance(uid, crystal), 2 * count);
        EXPECT_EQ(after.accounts.Balance(uid, 1), 5 * count);
    }
    EXPECT_GT(bought, 0);
}

}  // namespace
