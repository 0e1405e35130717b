#include "game/panels/modes/tower/TowerRanking.h"

#include "game/protocol/messages/RankMessages.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

using Strings = std::vector<BaseProtocol::String>;

struct TowerRankingTest : AccountFixture {
    static std::vector<std::string> HeroesOf(const TowerRank& rank) {
        std::vector<std::string> heroes;
        for (const TowerRank::Player& player : rank.players) heroes.push_back(player.hero);
        return heroes;
    }
};

TEST_F(TowerRankingTest, ThePlayersRowHasTheirHeroAndDeck) {
    S2C_RankEndless dark;  // a run of two players
    dark.roomNicknameArray = Strings{"mate", "self"};
    dark.characterName = Strings{"Old", "Bowman"};
    dark.characterSkin = Strings{"0", "2"};
    dark.cardPackageDate = Strings{"A|B", "C|D"};
    dark.gameResult = {20, 20};
    dark.gameTime = {5000, 5000};
    dark.selfBest = Strings{"Bowman", "1", "2", "20", "5000", "C|D", "20", "1"};
    const TowerRanking ranking = TowerRanking::Of(dark);
    ASSERT_TRUE(ranking.own);
    EXPECT_THAT(HeroesOf(*ranking.own), ElementsAre("Bowman"));
    EXPECT_THAT(ranking.own->cards, ElementsAre("C", "D"));

    S2C_RankTower tower;
    tower.roomNicknameArray = Strings{"mate|self"};
    tower.characterName = Strings{"Old|Bowman"};
    tower.characterSkin = Strings{"0|2"};
    tower.gameResult = {20};
    tower.gameTime = {5000};
    tower.selfBest = Strings{"Bowman", "1", "2", "20", "5000", "", "20", "1"};
    EXPECT_THAT(HeroesOf(*TowerRanking::Of(tower).own), ElementsAre("Bowman", "Old"));
}

TEST_F(TowerRankingTest, APlaceBelowTheListIsShownIfItBringsAReward) {
    S2C_RankTower reply;
    reply.selfBest = Strings{"Bowman", "1", "2", "3", "5000", "", "7", "301"};
    const TowerRanking paid = TowerRanking::Of(reply);
    ASSERT_TRUE(paid.own);
    EXPECT_EQ(paid.own->place, 301);
    EXPECT_EQ(paid.best->floor, 7);
    reply.selfBest[7] = "0";
    EXPECT_FALSE(TowerRanking::Of(reply).own);
}

}  // namespace
