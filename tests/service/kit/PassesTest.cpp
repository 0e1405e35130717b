#include <gmock/gmock.h>

#include "game/protocol/messages/BookMessages.h"
#include "game/protocol/messages/OrderMessages.h"
#include "game/protocol/messages/RechargeMessages.h"
#include "game/protocol/messages/ShopMessages.h"
#include "game/protocol/messages/SignMessages.h"
#include "service/Content.h"
#include "service/Growth.h"
#include "service/answers/Passes.h"
#include "service/kit/Calendar.h"
#include "service/kit/Ladder.h"
#include "service/kit/Letters.h"
#include "service/kit/Packs.h"
#include "service/kit/Tasks.h"
#include "tests/Ids.h"
#include "tests/service/Player.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

constexpr int expOfLevel = 30;
enum Pack { Advanced = 1000009, MasterUpgrade, Master, Level };

struct PassesTest : testing::Test {
    PassesTest() {
        LoadContent();
        player.Begin("abc");
        while (DayOfSeason() != 1) now += day;
        player.Login({{"loginType", "0"}, {"did", "abc"}});  // brings the bounties of that day
        service.Step([&] { service.accounts.Credit(player.uid, voucher, 200); });
    }
    int DayOfSeason() {
        const auto event = Calendar::Find(service, player.uid, "war token");
        return event ? event->day : 0;
    }
    void Earn(int levels) {
        service.Step([&] { Passes::GainActivity(service, player.uid, levels * expOfLevel, service.Now()); });
    }
    S2C_WartokenView View() {
        player.Tell(C2S_WartokenView());
        return player.Told<S2C_WartokenView>();
    }
    S2C_WartokenGain Gain(int place, bool isSpecial, bool isAll = false, int season = 1) {
        C2S_WartokenGain request;
        request.seasonIndex = season;
        request.boxIndex = place;
        request.isSpecial = isSpecial;
        request.gainAll = isAll;
        player.Tell(request);
        return player.Told<S2C_WartokenGain>();
    }
    int Buy(int pack, int num = 1) {
        C2S_GiftVouchersExchange request;
        request.id = pack;
        request.num = num;
        player.Tell(request);
        return player.Told<S2C_PaymentSuccessful>().rtCode;
    }
    int Balance(int material) { return service.accounts.Balance(player.uid, material); }

    int64_t now = 1'700'000'000'000;
    Service service{{.file = "", .now = [this] { return now; }}};
    Player player{service};
};

TEST_F(PassesTest, EachLevelIsTakenOnceAndOnlyWhatIsReached) {
    Earn(3);
    EXPECT_EQ(View().wartokenLevel, 3);
    EXPECT_EQ(Gain(2, false).rtCode, 2001);
    EXPECT_EQ(Balance(crystal), 1);
    for (auto [place, isSpecial] :
         {std::pair{2, false}, {3, false}, {-1, false}, {INT32_MAX, false}, {0, true}})
        EXPECT_NE(Gain(place, isSpecial).rtCode, 2001) << place;
    EXPECT_NE(Gain(0, false, false, 2).rtCode, 2001);
    EXPECT_EQ(Gain(0, true, true).rtCode, 2001);  // the others of the free track
    EXPECT_NE(Gain(0, false, true).rtCode, 2001);
    EXPECT_EQ(Balance(crystal), 3);

    EXPECT_EQ(Buy(Advanced), 2001);
    EXPECT_EQ(Gain(0, false, true).rtCode, 2001);
    EXPECT_EQ(Balance(crystal), 3 + 20 + 3 * 3);
}

TEST_F(PassesTest, WhatIsLeftOfASeasonComesByLetter) {
    Earn(3);
    now += 28 * day;
    player.Login({{"loginType", "-1"}, {"uid", player.uid}});
    const auto letters = Letters::Of(service, player.uid);
    const auto left = std::ranges::find(letters, "替你收好了", &S2C_MailData::title);
    ASSERT_NE(left, letters.end());
    EXPECT_THAT(left->itemData.typeArray, ElementsAre(crystal));
    EXPECT_THAT(left->itemData.numArray, ElementsAre(3));
}

TEST_F(PassesTest, ABountyRaisesItAndTheManual) {
    constexpr int everyDay = 100001;
    service.Step([&] { Tasks::Count(service, player.uid, "bounties", everyDay, 1); });
    C2S_ReceiveDailyTask request;
    request.taskId = everyDay;
    for (int i = 0; i < 2; i++) player.Tell(request);
    EXPECT_EQ(View().wartokenExp, 20);
    C2S_GetTaskRewardByType more;
    more.type = 2;
    more.taskIdArray = {everyDay};
    player.Tell(more);
    player.Tell(C2S_MagicBoxManualView());
    EXPECT_EQ(player.Told<S2C_MagicBoxManualView>().manualExp, 10);
}

TEST_F(PassesTest, WhatIsBoughtIsPaidOnceAndEndsWithTheSeason) {
    EXPECT_NE(Buy(MasterUpgrade), 2001);  // of nothing
    EXPECT_NE(Buy(Advanced, 2), 2001);    // a second one would be of no use
    EXPECT_EQ(Buy(Advanced), 2001);
    for (int pack : {Advanced, Master}) EXPECT_NE(Buy(pack), 2001);
    EXPECT_EQ(Buy(MasterUpgrade), 2001);
    EXPECT_NE(Buy(MasterUpgrade), 2001);
    EXPECT_EQ(Balance(voucher), 188);
    EXPECT_THAT(View().buyNum, ElementsAre(1, 1, 0));

    Earn(55);
    EXPECT_EQ(Buy(Level, 10), 2001);  // there are only five
    EXPECT_EQ(Balance(voucher), 183);
    EXPECT_EQ(View().wartokenLevel, 60);
    EXPECT_NE(Buy(Level), 2001);

    now += 27 * day;
    EXPECT_EQ(View().surplusBuyTime, 0);
    EXPECT_EQ(Gain(59, false).rtCode, 2001);
    now += day;
    EXPECT_EQ(View().wartokenLevel, 0);
    EXPECT_EQ(View().special, 0);
    EXPECT_EQ(Buy(Master), 2001);
    EXPECT_THAT(View().buyNum, ElementsAre(0, 0, 1));
}

// Two devices order at once, and the channel takes the money for both.
TEST_F(PassesTest, WhatIsPaidTwiceComesBackAsVouchers) {
    std::vector<std::string> orders;
    service.Step([&] {
        for (int i = 0; i < 2; i++) orders.push_back(Packs::Order(service, player.uid, Advanced, 1));
        for (auto& order : orders) Packs::NotePaid(service, order);
    });
    for (int round = 0; round < 2; round++) {
        for (auto& order : orders) service.Step([&] { Packs::Deliver(service, player.uid, order); });
        EXPECT_EQ(Balance(voucher), 206);
        EXPECT_EQ(Balance(crystal), 20);
    }
    EXPECT_THAT(View().buyNum, ElementsAre(1, 0, 0));

    Earn(58);
    service.Step([&] {
        const std::string levels = Packs::Order(service, player.uid, Level, 5);
        Packs::NotePaid(service, levels);
        Packs::Deliver(service, player.uid, levels);
    });
    EXPECT_EQ(View().wartokenLevel, 60);
    EXPECT_EQ(Balance(voucher), 209);
}

TEST_F(PassesTest, TheManualGivesWhatIsReachedAndBoughtOnce) {
    service.Step([&] {
        Ladder::Gain(service, player.uid, "manual", 32 * 25);
        Tasks::HandOut(service, player.uid, "bounties", {{7, 1}, {8, 1}}, Periods::Daily);
        Tasks::Count(service, player.uid, "bounties", 7, 1);
    });
    auto gain = [&](std::vector<int> places, std::vector<int> isSpecial) {
        C2S_MagicBoxManualGain request;
        request.itemIndex = places;
        request.isSpecial = isSpecial;
        player.Tell(request);
        return player.Told<S2C_MagicBoxManualGain>().rtCode;
    };
    auto choose = [&](int type) {
        C2S_MagicBoxManualSelectCardType request;
        request.cardType = type;
        player.Tell(request);
        return player.Told<S2C_MagicBoxManualSelectCardType>().rtCode;
    };
    EXPECT_EQ(gain({4}, {0}), 2001);
    for (auto& [places, isSpecial] : std::vector<std::pair<std::vector<int>, std::vector<int>>>{
             {{4}, {0}}, {{5, 5}, {0, 0}}, {{30}, {0}}, {{-1}, {1}}, {{0}, {1}}, {{0, 1}, {0}}, {{}, {}}})
        EXPECT_NE(gain(places, isSpecial), 2001);
    EXPECT_NE(choose(7), 2001);
    EXPECT_EQ(choose(1007), 2001);
    EXPECT_EQ(Buy(1000046), 2001);
    EXPECT_NE(choose(1005), 2001);
    EXPECT_NE(Buy(1000053), 2001);
    EXPECT_EQ(gain({9, 0}, {1, 1}), 2001);
    EXPECT_NE(gain({30}, {1}), 2001);
    EXPECT_EQ(Buy(1000052), 2001);
    EXPECT_EQ(gain({30}, {1}), 2001);
    EXPECT_NE(gain({32}, {1}), 2001);
    EXPECT_EQ(Balance(voucher), 188);

    for (auto [task, code] : {std::pair{8, 4032}, {9, 4032}, {7, 2001}, {7, 4042}}) {
        C2S_GetTaskRewardByType request;
        request.type = 2;
        request.taskIdArray = {task};
        player.Tell(request);
        EXPECT_EQ(player.Told<S2C_GetTaskRewardByType>().rtCode, code);
    }
    player.Tell(C2S_MagicBoxManualView());
    EXPECT_EQ(player.Told<S2C_MagicBoxManualView>().manualExp, 10);
}

TEST_F(PassesTest, EachPageOfTheFundPaysOnceForWhatIsReached) {
    auto claim = [&](int page) {
        C2S_FundGiftLevelReward request;
        request.toggleIndex = page;
        player.Tell(request);
        return player.Told<S2C_OpenBox>().rtCode;
    };
    EXPECT_NE(Buy(1000071), 2001);  // before there is a dream
    service.Step([&] {
        OpenEverything(service, player.uid);
        Passes::ReachFloor(service, player.uid, 2);
        Passes::ReachFloor(service, player.uid, 1);
    });
    const int before = Balance(crystal), paid = Balance(voucher);
    EXPECT_EQ(claim(1), 2001);
    for (int page : {1, 2, 0, -1, INT32_MAX}) EXPECT_NE(claim(page), 2001);
    EXPECT_EQ(Balance(crystal), before);
    EXPECT_EQ(Buy(1000071), 2001);
    EXPECT_NE(Buy(1000071), 2001);
    EXPECT_EQ(Balance(voucher), paid - 6);
    EXPECT_EQ(claim(1), 2001);
    EXPECT_NE(claim(1), 2001);
    EXPECT_EQ(Balance(crystal), before + 40 + 2 * 20);
}

}  // namespace
