#include <gmock/gmock.h>

#include <numeric>

#include "game/config/tables/Tasks.h"
#include "game/config/tables/WeeklyGames.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "game/protocol/messages/TaskMessages.h"
#include "game/protocol/messages/WeeklyActivityMessages.h"
#include "service/Content.h"
#include "service/Goods.h"
#include "tests/Ids.h"
#include "tests/service/Player.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

constexpr int64_t week = 7 * 86'400'000LL;

// The games of the week, by their own rules, for honest players and for others.
struct WeeklyGamesTest : testing::Test {
    WeeklyGamesTest() {
        LoadContent();
        player.Begin("guest");
    }
    template <class Reply, class Request>
    Reply Ask(const Request& request) {
        player.Tell(request);
        return player.Told<Reply>();
    }
    void Give(int material, int num) {
        service.Step([&] { Goods::Give(service, player.uid, material, "", num); });
    }
    int Has(int material) { return service.accounts.Balance(player.uid, material); }
    S2C_WeeklyGoldMineInfo Dig(int ore) {
        C2S_WeeklyGoldMineWork request;
        request.oreIndex = ore;
        return Ask<S2C_WeeklyGoldMineInfo>(request);
    }
    S2C_WeeklyLuckyTurntableInfo Draw(int button) {
        C2S_WeeklyRequestLotteryData request;
        request.btnIndex = button;
        return Ask<S2C_WeeklyLuckyTurntableInfo>(request);
    }
    int OpenScoreBox(int index) {
        C2S_WeeklyRequestLotteryBoxData request;
        request.index = index;
        return Ask<S2C_OpenBox>(request).rtCode;
    }
    int TakeTasks(const std::vector<int>& tasks) {
        C2S_GetTaskRewardByType request;
        request.type = 1;
        request.taskIdArray = tasks;
        return Ask<S2C_GetTaskRewardByType>(request).rtCode;
    }

    int64_t now = 1'797'199'200'000;  // the first Monday of four weeks, at six
    Service service{{.file = "", .now = [this] { return now; }}};
    Player player{service};
};

TEST_F(WeeklyGamesTest, EachLayerOfTheMineHoldsItsFindsAndOneWayDown) {
    EXPECT_EQ(Dig(0).rtCode, ApiMessage::NotEnough);
    Give(oil, 100);
    for (int level = 1; level <= 3; level++) {
        const int before = Has(oil);
        EXPECT_NE(Ask<S2C_WeeklyGoldMineInfo>(C2S_WeeklyGoldMineJump()).rtCode, 2001);
        for (int ore : {-1, 8, 40}) EXPECT_EQ(Dig(ore).rtCode, 4001);
        S2C_WeeklyGoldMineInfo mine;
        for (int ore = 0; ore < 8; ore++) {
            mine = Dig(ore);
            EXPECT_EQ(mine.level, level);
            EXPECT_EQ(Dig(ore).rtCode, 4001);
        }
        EXPECT_EQ(before - Has(oil), 8);
        EXPECT_THAT(mine.rewardStatus, ElementsAre(0, 1));
        EXPECT_EQ(std::ranges::count(mine.oreStatus, 2), 1);
        EXPECT_EQ(Ask<S2C_WeeklyGoldMineInfo>(C2S_WeeklyGoldMineJump()).level, level + 1);
    }
    EXPECT_NE(Draw(0).rtCode, 2001);  // in another week
    now += 4 * week;
    EXPECT_EQ(Ask<S2C_WeeklyGoldMineInfo>(C2S_WeeklyGamePlay()).level, 1);
}

TEST_F(WeeklyGamesTest, WheelsPayEachScoreOnceAndTheLastAgain) {
    for (int game : {2, 3}) {
        now += week;
        Give(oil, 80 - Has(oil));
        EXPECT_THAT((std::vector<int>{Draw(-1).rtCode, Draw(2).rtCode, OpenScoreBox(0)}),
                    ElementsAre(4001, 4001, 4043));
        for (int i = 0; i < 7; i++) {
            const auto drawn = Draw(1);
            EXPECT_TRUE(drawn.stopIndex >= 0 && drawn.stopIndex < 12);
            EXPECT_EQ(drawn.curExp, 10 * (i + 1));
        }
        EXPECT_EQ(Has(oil), 10) << game;
        const int scrolls = Has(40);
        EXPECT_THAT((std::vector{OpenScoreBox(0), OpenScoreBox(0), OpenScoreBox(4), OpenScoreBox(4),
                                 OpenScoreBox(5), OpenScoreBox(-1)}),
                    ElementsAre(2001, 4042, 2001, 4043, 4043, 4043));
        EXPECT_EQ(Has(40) - scrolls, 6);  // at 50, 60 and 70
        EXPECT_THAT(Ask<S2C_WeeklyLuckyTurntableInfo>(C2S_WeeklyGamePlay()).boxStatus,
                    ElementsAre(2, 1, 1, 1, 0));
    }
}

TEST_F(WeeklyGamesTest, TasksBringOilAndBoxesOnce) {
    const auto view = Ask<S2C_OpenWeeklyActivityView>(C2S_OpenWeeklyActivityView());
    EXPECT_EQ(view.weeklyActivityID, 1);
    EXPECT_EQ(view.endTime, (now + week) / 1000);
    std::vector<int> tasks;
    for (auto& task : view.weeklyTaskData) tasks.push_back(task.taskId);
    ASSERT_GE(tasks.size(), 3u);
    EXPECT_EQ(TakeTasks(tasks), 4032);
    C2S_Count run;
    run.roomId = "run";
    for (auto& row : DailyTaskConfig::Instance->rowList()) {
        C2S_DailyTask& done = run.dailyTask.emplace_back();
        done.taskId = row.ID;
        done.num = row.Num;
    }
    player.Tell(run);
    const int before = Has(oil);
    EXPECT_EQ(TakeTasks({tasks[0], tasks[0]}), 4042);
    EXPECT_EQ(Has(oil), before);
    EXPECT_EQ(TakeTasks(tasks), 2001);
    EXPECT_EQ(TakeTasks(tasks), 4042);
    EXPECT_GT(Has(oil), before);
    EXPECT_EQ(Ask<S2C_OpenBox>(C2S_WeeklyActivityGetExpReward()).rtCode, 2001);
    EXPECT_EQ(Ask<S2C_OpenBox>(C2S_WeeklyActivityGetExpReward()).rtCode, 4042);
}

}  // namespace
