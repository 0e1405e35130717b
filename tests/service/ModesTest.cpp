#include <gmock/gmock.h>

#include "engine/base/Text.h"
#include "game/config/GameType.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/protocol/messages/SideBattleMessages.h"
#include "service/AccountSnapshot.h"
#include "service/Content.h"
#include "service/kit/Contest.h"
#include "service/kit/Letters.h"
#include "tests/Ids.h"
#include "tests/service/HasBegun.h"
#include "tests/service/Player.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

struct ModesTest : testing::Test {
    ModesTest() {
        LoadContent();
        player.Begin("abc");
        LogIn();
    }
    void LogIn() { player.Login({{"loginType", "-1"}, {"uid", player.uid}, {"did", "abc"}}); }
    int Has(int material) { return service.accounts.Balance(player.uid, material); }

    int64_t now = 1'700'431'200'000;  // a Monday at six by the clock of UTC+8
    Service service{{.file = "", .now = [this] { return now; }}};
    Player player{service};
};

TEST_F(ModesTest, EntriesComeBackWithTheDay) {
    constexpr int skyBattle = 2101, season = 2107, dream = 2109;
    auto entries = [&] { return std::vector{Has(skyBattle), Has(season), Has(dream)}; };
    EXPECT_THAT(entries(), ElementsAre(2, 3, 5));
    service.accounts.Spend(player.uid, skyBattle, 2);
    service.accounts.Spend(player.uid, season, 1);
    service.accounts.Spend(player.uid, dream, 4);
    LogIn();
    EXPECT_THAT(entries(), ElementsAre(0, 2, 1));
    now += day;
    C2S_PlaySceneState town;
    player.Tell(town);
    service.Update();  // players in the town needn't log in to get them
    EXPECT_THAT(entries(), ElementsAre(2, 3, 3));
    const S2C_Login news = player.Told<S2C_Login>();
    EXPECT_EQ(std::ranges::find(news.materialData, dream, &MaterialData::id)->num, 3);
}

TEST_F(ModesTest, TheDreamRanksAndPaysThoseWhoHavePassedALayerThisWeek) {
    now += day;
    Player other(service);
    other.Begin("other");
    int runs = 0;
    auto climb = [&](Player& who) {
        constexpr int entry = 2109;
        service.accounts.Credit(who.uid, entry, 1);
        C2S_Count run;
        run.roomId = Text("dream {0}", ++runs);
        run.gameType = GameType::EchoDream;
        run.rewardMulArray = {3, 0, 0, 0};
        HasBegun(service, run, {who.uid});
        now += 10 * 60'000;
        who.Tell(run);
    };
    auto letters = [&](Player& who) {
        std::string all;
        for (const S2C_MailData& letter : Letters::Of(service, who.uid))
            if (std::string(letter.title) == "回响之梦排行奖励") all += std::string(letter.content) + " ";
        return all;
    };
    for (int layer = 0; layer < 2; layer++) climb(player);
    now += 7 * day;
    Contest::EndAll(service);
    const std::string first = letters(player);
    EXPECT_THAT(first, testing::EndsWith("|1 "));
    climb(other);
    C2S_EchoDreamRank ask;
    auto ranked = [&](int type) {
        ask.rankType = type;
        other.Tell(ask);
        return other.Told<S2C_EchoDreamRank>().rankPlayerUid;
    };
    EXPECT_THAT(ranked(0), ElementsAre(player.uid, other.uid));
    EXPECT_THAT(ranked(1), ElementsAre(other.uid));
    now += 7 * day;
    Contest::EndAll(service);
    EXPECT_EQ(letters(player), first);
    EXPECT_THAT(letters(other), testing::EndsWith("|1 "));
}

TEST_F(ModesTest, PeriodsTakeTurnsEachOnItsOwnDay) {
    auto periods = [&] {
        const S2C_Login login = Snapshot(service, player.uid);
        return std::vector{login.numberOfPeriods, login.darkNumberOfPeriods, login.idbNumberOfPeriods};
    };
    const auto monday = periods();
    auto after = [](int period) { return period % 4 + 1; };
    now += 4 * day - 1;  // Friday, just before six
    EXPECT_THAT(periods(), ElementsAre(monday[0], after(monday[1]), after(monday[2])));
    now++;
    EXPECT_THAT(periods(), ElementsAre(after(monday[0]), after(monday[1]), after(monday[2])));
}

}  // namespace
