#include "engine/base/Text.h"
#include "game/config/GameType.h"
#include "game/config/PassPacks.h"
#include "game/config/SpecialPacks.h"
#include "game/config/tables/Modes.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/PetMessages.h"
#include "game/protocol/messages/RechargeMessages.h"
#include "game/protocol/messages/TowerMessages.h"
#include "service/AccountSnapshot.h"
#include "service/HeldCosts.h"
#include "service/Vitality.h"
#include "service/kit/Letters.h"
#include "service/kit/Packs.h"
#include "service/kit/Tasks.h"
#include "tests/Ids.h"
#include "tests/service/HasBegun.h"
#include "tests/service/OwnService.h"

using namespace vobrk;

namespace {

constexpr int64_t year = 365 * day;

struct ClockTest : OwnService {
    // The clock is a year ahead, since some players set it forward for another game.
    ClockTest() : OwnService(1'700'000'000'000 + year) {}

    int LogIn(Player& player) {
        player.link.Close();
        player.link.Open("");
        const int returnCode = player.Login({{"loginType", "-1"}, {"uid", player.uid}, {"did", "abc"}});
        now += minute;
        service->Update();
        return returnCode;
    }
    void LogInAt(Player& player, int64_t later) {
        now += later;
        LogIn(player);
        now -= later;
    }
    void Climb(Player& player) {
        constexpr int64_t eightMinutes = 480'000;
        now += eightMinutes;
        C2S_Count run;
        run.roomId = Text("run {0}", now);
        run.gameType = GameType::Tower;
        run.rewardMulArray = {11, 0, 0, 0};
        run.gameTypeOtherMessage = std::to_string(eightMinutes);
        HasBegun(*service, run, {player.uid});
        player.Tell(run);
    }
    int CountLetters(const Player& player, const std::string& title) {
        const auto letters = Letters::Of(*service, player.uid);
        return static_cast<int>(std::ranges::count(letters, title, &S2C_MailData::title));
    }
};

TEST_F(ClockTest, AYearAheadHoldsNothingUpLater) {
    Player player(*service);
    player.Begin("abc");
    const auto bounty = [&] { return Tasks::Of(*service, player.uid, "bounties").at(0); };
    Tasks::Count(*service, player.uid, "bounties", bounty().id, 1);
    EXPECT_EQ(bounty().num, 1);
    player.Tell(C2S_FactorData());  // breaks the free egg
    player.Tell(C2S_ExtractSigil());
    EXPECT_EQ(player.Told<S2C_ExtractSigil>().rtCode, 2001);
    Vitality::Spend(*service, player.uid, 100);
    service->accounts.Credit(player.uid, voucher, 100);
    service->Step([&] { Packs::BuyWithVouchers(*service, player.uid, FirstPurchases::packs[0], 1); });
    constexpr int factor = 1001;  // held for a run that never began, because the game was closed
    service->accounts.Credit(player.uid, factor, 1);
    const int factors = service->accounts.Balance(player.uid, factor);  // the egg may have held one, too
    HeldCosts::Hold(*service, "left",
                    {.players = {player.uid}, .leader = player.uid, .time = now, .factors = {factor}});
    EXPECT_EQ(service->accounts.Balance(player.uid, factor), factors - 1);

    now -= year;
    EXPECT_GT(Vitality::Of(*service, player.uid).curVitality, 0);
    EXPECT_EQ(LogIn(player), 2001);
    EXPECT_EQ(bounty().num, 0);
    EXPECT_EQ(service->accounts.Balance(player.uid, factor), factors);
    player.Tell(C2S_Smashegg());
    EXPECT_EQ(player.Told<S2C_Smashegg>().price, 0);
    player.Tell(C2S_ExtractSigil());
    EXPECT_EQ(player.Told<S2C_ExtractSigil>().rtCode, 2001);
    C2S_Count run;
    run.roomId = "run";
    run.passCountConfig = "-s";
    HasBegun(*service, run, {player.uid});
    player.Tell(run);
    EXPECT_EQ(player.Told<S2C_CountConfirm>().countRoomNameArray.size(), 1u);

    const auto& modes = AffixationConfig::Instance->rowList();
    const auto mode = std::ranges::find_if(modes, [](auto& row) { return row.FreeEnterNum > 0; });
    ASSERT_NE(mode, modes.end());
    service->accounts.Spend(player.uid, mode->FreeType.at(0), 100);
    now += day;
    LogIn(player);
    EXPECT_EQ(service->accounts.Balance(player.uid, mode->FreeType[0]), mode->FreeEnterNum);
    player.Tell(C2S_FirstRechargeInfoData());
    EXPECT_EQ(player.Told<S2C_FirstRechargeInfoData>().day, FirstPurchases::days);
}

TEST_F(ClockTest, RankingsAndTheirBoxesGoOn) {
    now = monday;
    Player player(*service);
    player.Begin("abc");
    const auto prizes = [&] { return CountLetters(player, "历练秘境排行奖励"); };
    for (int64_t ahead : {7 * day, year, 2 * year}) {
        now += ahead;
        LogIn(player);
        Climb(player);
        now -= ahead;
        LogIn(player);
        Climb(player);
        player.Tell(C2S_TowerLeveTreasure());
        EXPECT_EQ(player.Told<S2C_TowerLeveTreasure>().levelTreasureIsOpenArray[0], 1) << ahead / day;
        const int before = prizes();
        now += 7 * day;
        LogIn(player);
        EXPECT_EQ(prizes(), before + 1) << ahead / day;
    }
}

TEST_F(ClockTest, NothingIsLostByOneStartNorPaidTwice) {
    constexpr int seasonPass = 1000085;
    now = monday + 3 * day;
    for (auto [name, wrong] :
         {std::pair("one", year), {"two", -year}, {"three", 28 * day}, {"four", -28 * day}}) {
        Player player(*service);
        player.Begin(name);
        service->profiles.Change(player.uid, [](S2C_Login& profile) { profile.hunterLevel = 16; });
        LogIn(player);
        service->accounts.Credit(player.uid, voucher, 200);
        for (int pack : {seasonPass, int{WarToken::Advanced}, int{WarToken::Level}})
            EXPECT_EQ(service->Step([&] { Packs::BuyWithVouchers(*service, player.uid, pack, 1); }), done);
        service->Step([&] { Letters::Send(*service, player.uid, "prize", "", {{crystal, "", 1}}); });

        LogInAt(player, wrong);
        LogIn(player);
        const S2C_Login account = Snapshot(*service, player.uid);
        EXPECT_TRUE(account.wartoken.special) << wrong / day;
        EXPECT_EQ(std::ranges::count(account.seasonAdventureData.battlePassData, 1,
                                     &S2C_SeasonBattlePass::battlePassBuyType),
                  1)
            << wrong / day;
        EXPECT_EQ(CountLetters(player, "prize"), 1) << wrong / day;

        const size_t letters = account.mail.size();
        for (int i = 0; i < 3; i++) {
            LogInAt(player, wrong);
            LogIn(player);
        }
        EXPECT_EQ(Letters::Of(*service, player.uid).size(), letters) << wrong / day;
    }
}

}  // namespace
