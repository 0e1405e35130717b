#include <gmock/gmock.h>

#include "engine/base/Text.h"
#include "game/config/GameType.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "game/protocol/messages/SideBattleMessages.h"
#include "service/Content.h"
#include "service/kit/Letters.h"
#include "tests/Ids.h"
#include "tests/service/HasBegun.h"
#include "tests/service/Player.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

constexpr int fortune = 1246;

// The service's part in the battle of the camps.
struct CampTest : testing::Test {
    CampTest() {
        LoadContent();
        a.Begin("aaa");
        b.Begin("bbb");
        LogIn();
    }
    void LogIn() { a.Login({{"loginType", "-1"}, {"uid", a.uid}, {"did", "aaa"}}); }
    int16_t Choose(Player& player, int side) {
        C2S_SZBattleChooseSide request;
        request.side = side;
        player.Tell(request);
        const auto reply = player.Told<S2C_SZBattleChooseSide>();
        chosen = reply.side;
        return reply.rtCode;
    }
    S2C_SZBattleSubmit Bring(Player& player, int amount) {
        C2S_SZBattleSubmit request;
        request.fortune = amount;
        player.Tell(request);
        return player.Told<S2C_SZBattleSubmit>();
    }
    S2C_SZBattleRank Ranking(Player& player, int side) {
        C2S_SZBattleRank request;
        request.side = side;
        player.Tell(request);
        return player.Told<S2C_SZBattleRank>();
    }
    void Win(Player& player, int found, int seconds, int scenes = 2, int mode = GameType::SZBattle,
             bool isPaid = true) {
        now += 10 * 60'000;
        C2S_Count run;
        run.roomId = "run " + std::to_string(++runs);
        run.gameType = mode;
        run.rewardMulArray = {scenes, 1, 0, 0};
        run.gameTypeOtherMessage = Text("{0}|500|SZBattle1", seconds * 1000);
        MaterialData& material = run.materialData.emplace_back();
        material.id = fortune;
        material.num = found;
        HasBegun(service, run, {player.uid});
        constexpr int entry = 2105;
        service.accounts.Spend(player.uid, entry, service.accounts.Balance(player.uid, entry));
        if (isPaid) service.accounts.Credit(player.uid, entry, 1);
        player.Tell(run);
    }
    int Has(Player& player) { return service.accounts.Balance(player.uid, fortune); }

    int64_t now = 1'768'168'800'000 + 21 * day;  // the event's first morning
    int runs = 0, chosen = 0;
    Service service{{.file = "", .now = [this] { return now; }}};
    Player a{service}, b{service};
};

TEST_F(CampTest, ASideIsChosenOnceAndOnlyOwnedFortuneCounts) {
    constexpr int done = ApiMessage::Success;
    EXPECT_EQ(Choose(a, -1), done);
    EXPECT_EQ(chosen, 0);
    service.accounts.Credit(a.uid, fortune, 25);
    EXPECT_NE(Bring(a, 20).rtCode, done) << "the player has no camp yet";
    for (int side : {0, 3, INT32_MIN}) EXPECT_NE(Choose(a, side), done);
    EXPECT_EQ(Choose(a, 2), done);
    EXPECT_EQ(Choose(a, 1), done);
    EXPECT_EQ(chosen, 2);
    for (int amount : {0, 9, 26, -5, INT32_MIN, INT32_MAX})
        EXPECT_NE(Bring(a, amount).rtCode, done) << amount;
    EXPECT_EQ(Bring(a, 10).FortuneLeft, 0) << "each time brings a potion";
    EXPECT_NE(Bring(a, 10).rtCode, done);
    EXPECT_EQ(service.profiles.Of(a.uid).potionSerialize.size(), 1u);

    // A run can't hold more than two leaders drop, whatever the client says.
    Win(a, INT32_MAX, 60);
    EXPECT_LE(Has(a), 2 * (10 + 18 + 30));

    now += 7 * day;
    EXPECT_NE(Choose(a, -1), done);
    EXPECT_NE(Bring(a, Has(a)).rtCode, done);
    EXPECT_NE(Ranking(a, 1).rtCode, done);
    now += 21 * day;
    EXPECT_EQ(Choose(a, -1), done);
    EXPECT_EQ(chosen, 2) << "a camp is chosen for good";
    EXPECT_EQ(Bring(a, -1).Fortune, 0) << "but its score starts from 0 again";
    Bring(a, Has(a));
    EXPECT_THAT(std::vector<int>(Ranking(a, 2).gameTime), ElementsAre(0)) << "the run was in the last event";
    Win(a, 0, 90);
    EXPECT_THAT(std::vector<int>(Ranking(a, 2).gameTime), ElementsAre(90'000));
}

TEST_F(CampTest, FortuneLiesOnlyInItsOwnRunsAndForThoseWhoHavePaid) {
    Choose(a, 1);
    Win(a, 30, 100, 2, GameType::LongMap, false);
    Win(a, 30, 100, 2, GameType::SZBattle, false);
    EXPECT_EQ(Has(a), 0);
    Win(a, 30, 100);
    EXPECT_EQ(Has(a), 30);
}

TEST_F(CampTest, RanksByWhatWasBroughtThenByTheBestRunAndPaysOnce) {
    Player c(service);
    c.Begin("ccc");
    for (Player* player : {&a, &b, &c}) Choose(*player, 1);
    Win(a, 30, 100);
    Win(b, 30, 90);
    Win(c, 30, 90);
    Win(b, 0, 1);      // faster than anybody can be
    Win(b, 0, 50, 1);  // fell in the second hall
    for (Player* player : {&a, &b, &c}) Bring(*player, Has(*player));
    Win(a, 0, 70);
    const S2C_SZBattleRank ranking = Ranking(b, 1), other = Ranking(b, 2);
    EXPECT_THAT(std::vector<std::string>(ranking.roomNicknameArray.begin(), ranking.roomNicknameArray.end()),
                testing::UnorderedElementsAre("aaa", "bbb", "ccc"));  // the last two are equal
    EXPECT_THAT(std::vector<int>(ranking.gameTime), ElementsAre(70'000, 90'000, 90'000));
    // After the players' results comes what each camp's own people have brought.
    ASSERT_EQ(ranking.gameResult.size(), 4u);
    EXPECT_THAT(std::vector<int>(other.gameResult), ElementsAre(ranking.gameResult[3]));
    EXPECT_EQ(std::string(ranking.selfBest[4]), "90000");
    EXPECT_EQ(std::string(other.selfBest[0]), "");

    now += 7 * day;
    LogIn();
    LogIn();
    auto paid = [&](Player& player) {
        std::vector<int> amounts;
        for (const S2C_MailData& letter : Letters::Of(service, player.uid))
            if (std::string(letter.title).starts_with("封神"))
                amounts.push_back(letter.itemData.numArray.at(0));
        return amounts;
    };
    EXPECT_THAT(paid(a), ElementsAre(300));
    EXPECT_THAT(paid(b), ElementsAre(280));
    EXPECT_THAT(paid(c), ElementsAre(280)) << "as much as b, as fast";
}

}  // namespace
