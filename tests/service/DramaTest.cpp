// The dream's drama: its week, the ranking of who has defended the home for longest, and the rewards.
#include <gmock/gmock.h>

#include "engine/base/Text.h"
#include "game/config/GameType.h"
#include "game/protocol/messages/RankMessages.h"
#include "game/protocol/messages/ShopMessages.h"
#include "service/AccountSnapshot.h"
#include "service/Content.h"
#include "service/kit/Letters.h"
#include "tests/Ids.h"
#include "tests/service/HasBegun.h"
#include "tests/service/Player.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::SizeIs;

namespace {

struct DramaTest : testing::Test {
    DramaTest() { LoadContent(); }
    Player& Come(const std::string& name) {
        Player& player = players.emplace_back(service);
        player.Begin(name);
        player.Tell(C2S_PlaySceneState());
        return player;
    }
    void Play(Player& player, int waves, int64_t time, int score = 1000,
              const std::vector<std::string>& party = {}) {
        C2S_Count run;
        run.uid = player.uid;
        run.roomId = "drama " + std::to_string(++runs);
        run.gameType = GameType::DreamDrama;
        run.gameTypeOtherMessage = Text("{0}|{1}|{2}", time, score, waves);
        HasBegun(service, run, party.empty() ? std::vector{player.uid} : party);
        player.Tell(run);
    }
    S2C_RankDreamDramaSummer Ranking(Player& player) {
        player.Tell(C2S_RankDreamDramaSummer());
        return player.Told<S2C_RankDreamDramaSummer>();
    }
    bool IsOpen(Player& player) {
        const auto changes = Snapshot(service, player.uid).rePlacedConfigArray;
        return std::ranges::count(changes, "DreamDrama", &RePlacedConfigData::ID) == 1;
    }

    int runs = 0;
    int64_t now = 1'769'378'400'000 + minute;  // the third Monday of the calendar's four weeks
    Service service{{.file = "", .now = [this] { return now; }}};
    std::list<Player> players;
};

TEST_F(DramaTest, RanksByWavesThenByTimeAndPaysByLetterWhenItsWeekIsOver) {
    Player &ann = Come("anna"), &bo = Come("bodo"), &cy = Come("cyril");
    now += day;  // so that there was time to play
    EXPECT_TRUE(IsOpen(ann));
    Play(ann, 9, 5 * minute);
    Play(bo, 17, 9 * minute, 9000, {bo.uid, cy.uid});
    Play(cy, 17, 9 * minute, 9000, {bo.uid, cy.uid});
    Play(ann, 9, 6 * minute);
    S2C_RankDreamDramaSummer ranking = Ranking(ann);
    EXPECT_THAT(ranking.roomNicknameArray, ElementsAre(testing::AnyOf("bodo|cyril", "cyril|bodo"), "anna"));
    EXPECT_THAT(ranking.gameResult, ElementsAre(17, 9));
    EXPECT_EQ(ranking.selfBest.at(3), "9");
    EXPECT_EQ(ranking.progress, 20000);

    now += 7 * day;
    service.Update();
    EXPECT_FALSE(IsOpen(ann));
    EXPECT_THAT(Ranking(ann).roomNicknameArray, SizeIs(0));
    auto won = [&](Player& player) {
        for (const S2C_MailData& letter : Letters::Of(service, player.uid))
            if (std::string(letter.title).find("幻境剧场") != std::string::npos)
                return int{letter.itemData.numArray.at(0)};
        return 0;
    };
    EXPECT_EQ(won(bo), 300);
    EXPECT_EQ(won(cy), 300);
    EXPECT_EQ(won(ann), 280);
}

TEST_F(DramaTest, ComesAfterAWeekOfWars) {
    Player& player = Come("anna");
    std::string wars;
    for (now -= 8 * day; now < 1'769'378'400'000 + day; now += day) {
        for (const RePlacedConfigData& change : Snapshot(service, player.uid).rePlacedConfigArray) {
            const std::string id = change.ID;
            if (id.starts_with("SummerWars") && id != "SummerWars") wars += id[10];
        }
    }
    EXPECT_EQ(wars, "MMDRRSS");
}

TEST_F(DramaTest, BelievesNoWavesThatNobodyHasTimeFor) {
    Player& liar = Come("liar");
    now += day;
    Play(liar, 17, 2 * minute);
    Play(liar, 99, 9 * minute);
    Play(liar, 17, 9 * minute, 2'000'000'000);
    Play(liar, 17, std::numeric_limits<int64_t>::max());
    EXPECT_THAT(Ranking(liar).roomNicknameArray, SizeIs(0));
    EXPECT_EQ(Ranking(liar).progress, 0);
    for (int i = 0; i < 1000; i++) Play(liar, 17, 9 * minute, 50'000);
    EXPECT_LE(Ranking(liar).progress, 50'000 * (day / (9 * minute) + 1));
}

}  // namespace
