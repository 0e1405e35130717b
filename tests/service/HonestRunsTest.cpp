#include "engine/base/Text.h"
#include "game/config/GameType.h"
#include "game/config/tables/Cards.h"
#include "game/protocol/messages/CardMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "game/protocol/messages/SideBattleMessages.h"
#include "tests/Ids.h"
#include "tests/service/HasBegun.h"
#include "tests/service/OwnService.h"

using namespace vobrk;

namespace {

constexpr int star = 2, fortune = 1246, feed = 2303, trophy = 2096, warTicket = 2104, campTicket = 2106,
              skyTicket = 2102;

// Everything that players win arrives, even as much as the best of many played runs (`runs --tasks 1`).
struct HonestRunsTest : OwnService {
    HonestRunsTest() { player.Begin("aaa"); }
    bool Play(int mode, const std::string& row, int scenes, int seconds, int kind, int amount) {
        C2S_Count run;
        run.roomId = Text("run {0}", ++runs);
        run.gameType = mode;
        run.gameResult = 1;
        run.level = scenes;
        run.rewardMulArray = {scenes, 0, 0, 0};
        run.passCountConfig = row;
        run.characterName = {"BloodMage"};
        MaterialData& material = run.materialData.emplace_back();
        (kind == star ? run.moneyData.star : material.num) = amount;
        material.id = kind;
        now += seconds * 1000;
        HasBegun(*service, run, {player.uid}, seconds * 1000);
        const int before = Has(kind);
        player.Tell(run);
        return Has(kind) == before + amount;
    }
    int Has(int kind) { return service->accounts.Balance(player.uid, kind); }

    Player player{*service};
    int runs = 0;
};

TEST_F(HonestRunsTest, AllThatARunCanHoldArrives) {
    now += day;
    for (int ticket : {campTicket, skyTicket}) service->accounts.Credit(player.uid, ticket, 1);
    struct Case {
        int mode;
        const char* row;
        int scenes, seconds, kind, most;
    };
    for (auto [mode, row, scenes, seconds, kind, most] :
         {Case{GameType::DeepDark, "DeepDark-51", 51, 1500, star, 30},
          {GameType::Tower, "Tower-25", 25, 700, star, 26},
          {GameType::LongMap, "LongMapN4_3-sss", 9, 600, star, 22},
          {GameType::SZBattle, "SZBattle3-2", 2, 60, fortune, 30},
          {GameType::SkyBattle, "SkyBattle-5", 1, 60, feed, 50}})
        EXPECT_TRUE(Play(mode, row, scenes, seconds, kind, most)) << row;
}

TEST_F(HonestRunsTest, WarsAreShort) {
    service->accounts.Credit(player.uid, warTicket, 60);
    for (int war = 1; war <= 60; war++)
        ASSERT_TRUE(Play(GameType::ActivityGamePlay, "ActivitySpecial-1", 1, 40, trophy, 20)) << war;
    EXPECT_LE(Has(warTicket), 1) << "each run has cost one, except for the day's free entry";
}

// Only a player with a great collection can lead there. The mate has none.
TEST_F(HonestRunsTest, PlayersTakenAlongOnTheHardBattlefieldScoreAsHigh) {
    constexpr int score = 25'000;
    Player mate(*service);
    mate.Begin("bbb");
    service->profiles.Change(player.uid, [](S2C_Login& profile) {
        for (const NewCardPackageConfigRow& row : NewCardPackageConfig::Instance->rowList()) {
            NewCardData& card = profile.newCardDataArray.emplace_back();
            card.newCardPackageConfig = row.ID;
            card.level = row.Level;
        }
    });
    now += day;
    auto scores = [&](const std::vector<std::string>& players) {
        C2S_Count run;
        run.roomId = Text("run {0}", ++runs);
        run.gameType = GameType::IDB;
        run.difficulty = 1;
        run.gameTypeOtherMessage = Text("{0}|{1}", 5 * minute, score);
        run.passCountConfig = "IDB";
        HasBegun(*service, run, players);
        mate.Tell(run);
        mate.Tell(C2S_IDBBoxState());
        return mate.Told<S2C_IDBBoxState>().score;
    };
    EXPECT_EQ(scores({mate.uid}), 0) << "nobody has led there";
    EXPECT_EQ(scores({player.uid, mate.uid}), score);
}

}  // namespace
