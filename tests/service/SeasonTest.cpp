#include <gmock/gmock.h>

#include "engine/base/Text.h"
#include "game/config/GameType.h"
#include "game/config/tables/WarTokens.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/OrderMessages.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "service/AccountSnapshot.h"
#include "service/Content.h"
#include "service/answers/Season.h"
#include "service/kit/Letters.h"
#include "service/kit/Packs.h"
#include "tests/Ids.h"
#include "tests/game/config/TableRows.h"
#include "tests/service/HasBegun.h"
#include "tests/service/Player.h"
#include "tests/service/RestoredTables.h"

using namespace vobrk;
using testing::Each;
using testing::ElementsAre;

namespace {

struct SeasonTest : testing::Test {
    RestoredTables tables;
    static constexpr int crystal = 4, voucher = 39, coin = 2341;
    enum Task { adventure = 100001, elites = 20005, combination = 20012 };

    SeasonTest() {
        LoadContent();
        LoadRows<SeasonWarTokenConfig>({});  // its crystals would come in the same letters
        player.Begin("abc");
        LogIn();
        SetRank(16);
        LogIn();
    }
    void SetRank(int rank) {
        service.Step([&] {
            service.profiles.Change(player.uid, [&](S2C_Login& profile) { profile.hunterLevel = rank; });
        });
    }
    void LogIn() { player.Login({{"loginType", "-1"}, {"uid", player.uid}, {"did", "abc"}}); }
    int Has(int material) { return service.accounts.Balance(player.uid, material); }
    S2C_SeasonAdventureInfo Info() { return Snapshot(service, player.uid).seasonAdventureData; }
    S2C_SeasonBattlePass Pass(int stage) { return Info().battlePassData.at(static_cast<size_t>(stage)); }

    void Play(const std::vector<std::pair<int, int>>& counted, int score = 0, int minutes = 10) {
        now += minutes * 60'000;
        C2S_Count run;
        run.uid = player.uid;
        run.roomId = "run " + std::to_string(++runs);
        run.gameType = GameType::SeasonAdventure;
        run.rewardMulArray = {5, 1, 0, 0};
        run.gameTypeOtherMessage = Text("{0}|{1}", minutes * 60'000, score);
        for (auto [task, num] : counted) {
            C2S_DailyTask& one = run.dailyTask.emplace_back();
            one.taskId = task;
            one.num = num;
        }
        HasBegun(service, run, {player.uid});
        player.Tell(run);
    }
    int16_t Claim(int task) {
        C2S_GetTaskRewardByType request;
        request.type = 4;
        request.taskIdArray = {task};
        player.Tell(request);
        return player.Told<S2C_GetTaskRewardByType>().rtCode;
    }
    int16_t Gain(int pass) {
        C2S_SeasonBattlePassGain request;
        request.curBattlePassId = pass;
        player.Tell(request);
        return player.Told<S2C_SeasonBattlePassGain>().rtCode;
    }
    int16_t BuyLevels(int pass, int levels) {
        C2S_SeasonBattlePassBuyLevel request;
        request.curBattlePassId = pass;
        request.buyLevel = levels;
        player.Tell(request);
        return player.Told<S2C_SeasonBattlePass>().rtCode;
    }
    int16_t Buy(int pack) {
        return service.Step([&] { Packs::BuyWithVouchers(service, player.uid, pack, 1); });
    }

    int64_t now = 1'768'168'800'000;  // the first morning of a season
    int runs = 0;
    Service service{{.file = "", .now = [this] { return now; }}};
    Player player{service};
};

TEST_F(SeasonTest, LeadsThroughFourWeeksAndLeavesNothingUnpaid) {
    const S2C_SeasonAdventureInfo first = Info();
    EXPECT_EQ(first.remainTime, now / 1000 + 28 * 86400);
    EXPECT_EQ(first.battlePassData.size(), 3u);
    EXPECT_EQ(first.battlePassData[0].curStageBattlePassId, 1);

    // A week in the first pass.
    Play({{adventure, 1}, {elites, 10}, {combination, 1}}, 3000);
    EXPECT_EQ(Claim(adventure), ApiMessage::Success);
    EXPECT_NE(Claim(adventure), ApiMessage::Success);
    EXPECT_EQ(Claim(elites), ApiMessage::Success);  // all five times at once
    EXPECT_NE(Claim(elites), ApiMessage::Success);
    EXPECT_EQ(Claim(combination), ApiMessage::Success);
    EXPECT_EQ(Has(coin), 6 + 5 * 10);
    EXPECT_EQ(Pass(0).battlePassLevel, 1);  // 300 + 5 x 200 + 500
    EXPECT_EQ(Pass(0).battlePassExp, 800);
    EXPECT_EQ(Info().seasonLevel, 1);
    const int before = Has(crystal);
    EXPECT_EQ(Gain(1), ApiMessage::Success);
    EXPECT_EQ(Has(crystal), before + 3);
    EXPECT_NE(Gain(1), ApiMessage::Success);
    EXPECT_NE(Gain(2), ApiMessage::Success);  // its time hasn't come

    // The second pass. What is done and not claimed on a day comes by letter and counts.
    now += 9 * day;
    LogIn();
    EXPECT_EQ(Pass(1).curStageBattlePassId, 2);
    Play({{adventure, 1}}, 2000);
    now += day;
    LogIn();
    EXPECT_EQ(Pass(1).battlePassExp, 300);
    EXPECT_EQ(Seasons::Score(service, player.uid, Season::Need(service, player.uid)), 5000);

    // The last days: bought, raised, and left as it is. A run goes on into the next season.
    now += 10 * day;
    LogIn();
    service.accounts.Credit(player.uid, voucher, 100);
    EXPECT_EQ(Buy(1000086), ApiMessage::Success);  // with five levels
    EXPECT_NE(Buy(1000085), ApiMessage::Success);
    EXPECT_EQ(Pass(2).battlePassLevel, 5);
    now = first.remainTime * 1000 - 5 * 60'000;
    LogIn();
    const int atTheEnd = Has(crystal);
    Play({{adventure, 1}}, 9000);
    LogIn();
    const S2C_SeasonAdventureInfo next = Info();
    EXPECT_EQ(next.remainTime, first.remainTime + 28 * 86400);
    EXPECT_EQ(next.seasonLevel, 0);
    for (const S2C_SeasonBattlePass& pass : next.battlePassData) {
        EXPECT_EQ(pass.battlePassLevel + pass.battlePassBuyType + pass.battlePassExp, 0);
        EXPECT_THAT(std::vector<int>(pass.battlePassItem), Each(0));
    }
    EXPECT_EQ(Seasons::Score(service, player.uid, Season::Need(service, player.uid)), 0);
    std::map<int, int> paid;
    for (const S2C_MailData& letter : Letters::Of(service, player.uid)) {
        const S2C_OpenBox goods = [&] {
            S2C_OpenBox box;
            service.Step([&] { box = Letters::Open(service, player.uid, letter.mailId); });
            return box;
        }();
        for (size_t i = 0; i < goods.typeArray.size(); i++) paid[goods.typeArray[i]] += goods.numArray[i];
    }
    // Levels 1 to 5 of the third pass: 4 x (3 + 5) crystals, a face and a part of the ark.
    EXPECT_EQ(Has(crystal), atTheEnd + 4 * 8);
    EXPECT_EQ(paid[24], 1);
    EXPECT_EQ(paid[21], 1);
    LogIn();
    EXPECT_EQ(Has(crystal), atTheEnd + 4 * 8);
}

TEST_F(SeasonTest, TheCardRaisesThePassAlone) {
    Play({{adventure, 1}, {combination, 1}});
    EXPECT_EQ(Claim(adventure), ApiMessage::Success);
    service.accounts.Credit(player.uid, voucher, 100);
    player.heard.clear();
    EXPECT_EQ(Buy(SeasonConfig::Instance->GetAt(0)->VIPGiftpackID), ApiMessage::Success);
    EXPECT_TRUE(player.Told<S2C_SeasonAdventureInfo>().isHavePrivilegeCard);
    EXPECT_EQ(Pass(0).battlePassExp, 330);
    EXPECT_EQ(Info().seasonExp, 300);
    EXPECT_EQ(Claim(combination), ApiMessage::Success);
    EXPECT_EQ(Pass(0).battlePassExp, 880);
    EXPECT_EQ(Info().seasonExp, 800);
}

}  // namespace
