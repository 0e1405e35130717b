#include <gmock/gmock.h>

#include "game/config/tables/PlayerLevels.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/config/tables/Tasks.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "game/protocol/messages/TaskMessages.h"
#include "service/AccountSnapshot.h"
#include "service/Content.h"
#include "service/Goods.h"
#include "service/kit/Letters.h"
#include "service/kit/Tasks.h"
#include "service/kit/Unlocked.h"
#include "tests/Ids.h"
#include "tests/service/Player.h"

using namespace vobrk;
using testing::Contains;

namespace {

constexpr int factor = 1001;

struct RanksTest : testing::Test {
    int64_t now = 1'800'000'000'000;
    Service service{{.file = "", .now = [this] { return now; }}};
    Player player{service};

    void SetUp() override {
        LoadContent();
        player.Begin("hunter");
    }
    S2C_LevelUpHunter Rise() {
        player.Tell(C2S_LevelUpHunter());
        return player.Told<S2C_LevelUpHunter>();
    }
    void Play(const std::string& name, int level = 4) {
        C2S_Count run;
        run.roomId = name;
        run.gameType = 2;
        run.level = level;
        now += 8 * 60'000;
        player.Tell(run);
    }
    void Change(const std::function<void(S2C_Login&)>& change) {
        service.profiles.Change(player.uid, change);
    }
    S2C_Login LoginAgain() {
        player.link.Close();
        player.link.Open("");
        player.Login({{"loginType", "-1"}, {"uid", player.uid}, {"did", "hunter"}});
        return Snapshot(service, player.uid);
    }
    int Balance(int material) { return service.accounts.Balance(player.uid, material); }
};

TEST_F(RanksTest, APromotionTakesWhatItsRowAsksForAndGivesItsBoxOnce) {
    EXPECT_EQ(Rise().rtCode, ApiMessage::ServerFault);
    Play("first", 0);  // fell in its first room
    const int had = Balance(diamond);
    for (int asked = 0; asked < 100; asked++) Rise();
    EXPECT_EQ(service.profiles.Of(player.uid).hunterLevel, 2);
    EXPECT_EQ(Balance(scroll), 10);
    EXPECT_EQ(Balance(diamond), had + 100);
    EXPECT_EQ(Rise().rtCode, ApiMessage::ServerFault) << "ten draws and another run";
    Play("second");
    EXPECT_EQ(Rise().rtCode, ApiMessage::ServerFault);
    Change([](S2C_Login& profile) { profile.totalRandomCardNum = 10; });
    const S2C_LevelUpHunter reply = Rise();
    EXPECT_EQ(reply.curHunterLevel, 3);
    EXPECT_THAT(reply.openBoxData.typeArray, testing::UnorderedElementsAre(2, 2302, diamond));
}

TEST_F(RanksTest, TheRoadCanBeWalkedToItsEnd) {
    for (int run = 0; run < 3; run++) Play(std::to_string(run));
    Change([](S2C_Login& profile) {
        profile.totalRandomCardNum = profile.totalDailyTaskFinishNum = 1000;
        profile.isEditorCardPackage = true;
        for (S2C_RoleData& role : profile.roleData) role.roleLevel = role.talentLevel = 5;
        profile.processDataArray.at(0).level = 11;
    });
    const int last = NewHunterConfig::Instance->rowList().back().ID;
    for (int rank = 2; rank <= last; rank++) {
        EXPECT_EQ(Rise().curHunterLevel, rank);
        EXPECT_EQ(Balance(factor), rank < 10 ? 0 : 1) << "the astrolabe opens with something to put in";
    }
    EXPECT_EQ(Rise().rtCode, ApiMessage::ServerFault);
    const S2C_Login profile = service.profiles.Of(player.uid);
    EXPECT_EQ(profile.astrolabeLevel, 1);
    EXPECT_THAT(profile.shipEffectArray, Contains("Hull_2"));
    EXPECT_THAT(profile.headInfo.playerTitleArray, Contains("10016"));
}

// The account is from the time when ranks came with experience, and opened the third chapter earlier.
TEST_F(RanksTest, AnOlderAccountKeepsWhatWasOpenAndGetsTheBoxesOnce) {
    service.profiles.SetNumber("", "ranks are promoted since", now / 1000 + 1);
    Change([](S2C_Login& profile) {
        profile.hunterLevel = 10;
        profile.astrolabeLevel = 2;
        profile.roleData.at(3).roleLevel = 0;
    });
    service.Step([&] { Goods::Give(service, player.uid, 28, "PetWolf", 1); });
    for (int login = 0; login < 2; login++) {
        const S2C_Login account = LoginAgain();
        EXPECT_EQ(account.hunterLevel, 10);
        EXPECT_EQ(account.roleData.at(3).roleLevel, 0);
        for (UnlockItem item : {UnlockItem::ChapterII, UnlockItem::ChapterIII, UnlockItem::SecondTalent,
                                UnlockItem::ShortcutApplication})
            EXPECT_TRUE(IsUnlocked(service, player.uid, item));
        EXPECT_FALSE(IsUnlocked(service, player.uid, UnlockItem::RelicsDraw));
        ASSERT_EQ(account.mail.size(), 1u);
        const S2C_OpenBox& boxes = account.mail[0].itemData;
        EXPECT_THAT(boxes.typeArray, Contains(2303));
        EXPECT_THAT(boxes.typeArray, testing::Not(Contains(28))) << "the pet is there";
    }
}

TEST_F(RanksTest, ANewAccountHasNothingToKeep) {
    now += 86'400'000;
    Player other(service);
    other.Begin("other");
    EXPECT_TRUE(service.profiles.Of(other.uid).unlockItem.empty());
    EXPECT_FALSE(IsUnlocked(service, other.uid, UnlockItem::Strength));
}

TEST_F(RanksTest, AnAchievementIsCountedByRunsAndItsChestOpensOnce) {
    constexpr int elites = 10000, leaders = 10005;
    LoginAgain();
    auto take = [&](int id) {
        C2S_OpenAchievementTreasure request;
        request.achievementId = id;
        player.Tell(request);
        return int{player.Told<S2C_OpenAchievementTreasure>().rtCode};
    };
    auto wear = [&](int id) {
        C2S_WearAchievement request;
        request.achievementId = id;
        player.Tell(request);
        return int{player.Told<S2C_WearAchievement>().rtCode};
    };
    EXPECT_NE(take(elites), done);
    C2S_Count run;
    run.roomId = "elites";
    C2S_DailyTask& count = run.achievemenetTask.emplace_back();
    count.taskId = elites;
    count.num = 25;
    now += 3'600'000;
    player.Tell(run);
    LoginAgain();
    const int had = Balance(diamond);
    EXPECT_EQ(take(elites), done);
    EXPECT_NE(take(elites), done);
    EXPECT_NE(take(-1), done);
    EXPECT_EQ(Balance(diamond), had + 60);
    const int64_t when = now;
    now += 86'400'000;
    const S2C_AchievementData told = LoginAgain().achievementData.at(0);
    EXPECT_EQ(told.finishNum, 20);
    EXPECT_TRUE(told.isOpenTreasure);
    EXPECT_EQ(told.finishTime, when / 1000);

    EXPECT_NE(wear(leaders), done);
    EXPECT_NE(wear(elites), done) << "there is nothing to wear";
    service.Step([&] { Tasks::Count(service, player.uid, Tasks::achievements, leaders, 200); });
    EXPECT_EQ(wear(leaders), done);
    auto isWorn = [&](const S2C_AchievementData& one) { return one.isWear; };
    EXPECT_EQ(std::ranges::count_if(LoginAgain().achievementData, isWorn), 1);
    EXPECT_EQ(wear(0), done);
    EXPECT_EQ(std::ranges::count_if(LoginAgain().achievementData, isWorn), 0);
}

TEST_F(RanksTest, AnAchievementsOtherNumberReachesOldAccountsAndTakesNothing) {
    constexpr int elites = 10000, leaders = 10005, poison = 10010;
    LoginAgain();
    // As they were counted when the tables asked for other numbers.
    service.Step([&] {
        for (auto [id, needed, num] : {std::tuple(elites, 5, 5), {leaders, 500, 7}, {poison, 3, 1}}) {
            Tasks::SetNeeded(service, player.uid, Tasks::achievements, id, needed);
            Tasks::Count(service, player.uid, Tasks::achievements, id, num);
        }
    });
    const S2C_Login told = LoginAgain();
    auto numOf = [&](int id) {
        return std::ranges::find(told.achievementData, id, &S2C_AchievementData::achievementId)->finishNum;
    };
    EXPECT_EQ(numOf(elites), AchievementConfig::Instance->Get(elites)->NeedNum) << "it was reached";
    EXPECT_EQ(numOf(leaders), 7);
    EXPECT_EQ(numOf(poison), 1);
    service.Step([&] { Tasks::Count(service, player.uid, Tasks::achievements, poison, 1000); });
    const auto tasks = Tasks::Of(service, player.uid, Tasks::achievements);
    EXPECT_EQ(std::ranges::find(tasks, poison, &Tasks::Task::id)->num,
              AchievementConfig::Instance->Get(poison)->NeedNum);
}

}  // namespace
