#include "game/battle/entity/PropertyHolder.h"
#include "game/session/end/Settlement.h"

#include "game/account/connection/ResendCountManager.h"
#include "game/battle/drops/Items.h"
#include "game/config/GameType.h"
#include "game/config/tables/Difficulty.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/RunRewards.h"
#include "game/session/run/SingleRecord.h"
#include "tests/FullDisk.h"
#include "tests/game/session/SessionTest.h"

using namespace vobrk;

namespace {

struct SettlementTest : SessionTest {
    // What the server would be told after the next login.
    std::vector<C2S_Count> Kept() {
        peer->sent.clear();
        ResendCountManager::ResendCount("u1");
        const auto resent = peer->Sent<C2S_ResendCount>();
        return resent.empty() ? std::vector<C2S_Count>() : resent[0].countArray;
    }
    void Lose() {
        Kill(Hero(), 0);
        PlayFor(1);
        ASSERT_EQ(ends, std::vector{false});
    }
};

TEST_F(SettlementTest, ALostRunIsKeptUntilItIsCreditedAndCannotBePlayedToAnotherEnd) {
    LoadRows<CountConfig>({{{"ID", "Meadow-e"},
                            {"DiamondBaseNum", "20"},
                            {"DiamondFirstPass", "5"},
                            {"CrystalBaseNum", "3"},
                            {"AddRange", "0;0"}}});
    run->bigMapName = "Meadow";
    run->playerDailyTaskDic[1] = {1, 30006};         // gold that is spent
    run->playerAchievemenetTaskDic[1] = {1, 40018};  // 100 health at the end
    Enter("Last");
    PlayFor(2);  // until something of it is on the disk
    EXPECT_TRUE(SingleRecord::HaveRecord());
    InTick([] { Hero().SetStar(4); });
    for (int money : {50, 20}) InTick([=] { Hero().SetMoney(money); });
    Lose();
    const std::vector<C2S_Count> kept = Kept();
    ASSERT_EQ(kept.size(), 1u);
    EXPECT_EQ(kept[0].roomId, "run1");
    EXPECT_EQ(kept[0].gameResult, 0);
    EXPECT_EQ(kept[0].level, 1);
    EXPECT_EQ(kept[0].characterName, (BaseProtocol::Strings{"Hero"}));
    EXPECT_EQ(kept[0].passCountConfig, "Meadow-e");
    EXPECT_EQ(kept[0].moneyData.diamond, 25);
    EXPECT_EQ(kept[0].moneyData.crystal, 3);
    EXPECT_EQ(kept[0].moneyData.star, 4);
    EXPECT_EQ(kept[0].dailyTask.at(0).num, 30);
    EXPECT_EQ(kept[0].achievemenetTask.at(0).num, 1);
    EXPECT_GT(kept[0].gameTime, 4000);
    EXPECT_FALSE(SingleRecord::HaveRecord());
    PlayFor(3);
    EXPECT_FALSE(SingleRecord::HaveRecord());
}

TEST_F(SettlementTest, WhatAFullDiskDoesNotTakeIsPlayedToItsEndAgain) {
    Enter("Last");
    PlayFor(2);
    FullDisk full(100);
    Lose();
    EXPECT_TRUE(SingleRecord::HaveRecord());
}

TEST_F(SettlementTest, APlayerWhoHasLeftEarnsNothingTwice) {
    Enter("Last");
    for (int i = 0; i < 2; i++) UserDataManager::endRun();  // a press, and then the server says so too
    EXPECT_EQ(Kept().size(), 1u);
}

TEST_F(SettlementTest, ARunLeftInTheDeepDarkCountsOnceItNeverGoesOn) {
    int& period = UserDataManager::Instance()->darkNumOfPeriods;
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"given up", [] { SingleRecord::SettleDeepDarkRun(); }},
        {"its week is over", [&] { period = 3; }},
        {"an update has changed it", [] {
             LoadRows<MaterialConfig>({{{"ID", "1234567"}}});
         }}};
    AddStage("DeepDark_1", "");
    for (size_t floor = 1; auto& [why, end] : ends) {
        SCOPED_TRACE(why);
        run->roomName = why;
        run->curScene = "DeepDark_1";
        run->gameType = GameType::DeepDark;
        run->deepDarkCurrent = period = 2;
        run->finishSceneName.assign(++floor, "Stage");
        run->playerDailyTaskDic[1] = {1, 30038};  // to play there
        Enter("DeepDark_1");
        PlayFor(2);
        if (floor == 2) {  // the others are killed
            Settlement::SendCountToServer(true);
            EXPECT_EQ(Kept().at(0).dailyTask.at(0).num, 1) << "this try counts for today";
        }
        SingleRecord::SettleExpiredDeepDarkRun();
        EXPECT_TRUE(SingleRecord::HaveSpecialRecord());
        end();
        SingleRecord::SettleExpiredDeepDarkRun();
        EXPECT_FALSE(SingleRecord::HaveSpecialRecord());
        std::vector<C2S_Count> kept = Kept();
        std::erase_if(kept, [](auto& one) { return one.roomId.find(leavingMark) != one.roomId.npos; });
        ASSERT_EQ(kept.size(), floor - 1);
        EXPECT_EQ(kept.back().roomId, why);
        EXPECT_EQ(kept.back().dailyTask.size(), floor == 2 ? 0 : 1) << "its tasks counted when it was left";
        EXPECT_EQ(kept.back().gameResult, 2);
        EXPECT_EQ(kept.back().rewardMulArray[0], static_cast<int>(floor));
        EXPECT_EQ(kept.back().numOfPeriods, 2);
    }
}

TEST_F(SettlementTest, APlayerWithoutAHeroGetsWhatTheLevelBeganWith) {
    LoadRows<MaterialConfig>({{{"ID", "0"}}, {{"ID", "1001"}}});  // diamonds, and something else
    Enter("Last");
    PropertyManager::Instance()->localPlayer = nullptr;
    auto diamondsWith = [&](const char* materials) {
        run->playerDataDic[LockvaneManager::LocalPlayer()->id] = {
            {SerializeKey::PropertyHolderStar, "4"}, {SerializeKey::PropertyMaterial, materials}};
        Settlement::SendCountToServer(true);
        EXPECT_EQ(Settlement::countProtocol().moneyData.star, 4);
        return Settlement::countProtocol().moneyData.diamond;
    };
    EXPECT_EQ(diamondsWith("0%7^1%2"), diamondsWith("1%2") + 7);
}

TEST_F(SettlementTest, APlayerWhoLeavesASeasonsMapKeepsOnlyTheTrophiesOfTheSafePack) {
    LoadRows<MaterialConfig>({{{"ID", "2341"}}});
    LoadRows<MaterialFallConfig>({{{"ID", "Claw"}, {"MaterialConfig", "2341"}, {"Num", "10"}}});
    run->gameType = GameType::SeasonAdventure;
    Enter("Last");
    InTick([] {
        const MaterialFallConfigRow& claw = *MaterialFallConfig::Instance->Get("Claw");
        Hero().lootList = {&claw, &claw};
        Hero().safeLootList = {&claw};
        for (int i = 0; i < 3; i++) Utils::HolderPickUpMaterialFall(Hero(), claw);
    });
    for (auto [isLeft, brought] : {std::pair(true, 10), {false, 30}}) {
        Settlement::SendCountToServer(isLeft);
        EXPECT_EQ(Settlement::countProtocol().materialData.at(0).num, brought);
    }
}

TEST_F(SettlementTest, PaysForTheNumberOfBossesAndNotForTheirNames) {
    Enter("Last");
    ProcessManager::Instance()->countDic[1][ProcessManager::BossKills] = 7;
    ProcessManager::Instance()->countDic[-1].fill(250);
    Settlement::SendCountToServer(true);
    EXPECT_EQ(Settlement::CalculateReward(true).mul[Settlement::Reward::Bosses], 7);
}

TEST_F(SettlementTest, EachModeHasItsOwnResults) {
    LoadRows<FactorConfig>({{{"ID", "3"}}});
    struct Case {
        int gameType, difficulty;
        size_t finished;
        const char* key;
    };
    for (const Case& one : {Case{0, 0, 0, "-e"},
                            {0, 0, 6, "-d"},
                            {1, 0, 3, "Tower-3"},
                            {2, 0, 0, "Long-c"},
                            {2, 2, 0, "LongMapDifficulty2DP-c"},
                            {3, 0, 1, "SkyBattle-5"},
                            {7, 2, 1, "SZBattle2-1"},
                            {12, 0, 1, "IDB"}}) {
        SCOPED_TRACE(one.key);
        LoadRows<CountConfig>({{{"ID", one.key}, {"AddRange", "0;0"}}});
        run->gameType = one.gameType;
        run->difficulty = one.difficulty;
        run->finishSceneName.assign(one.finished, "Stage");
        run->specialMapRow = "Long";
        run->specialMapIntArray = {0, 1};
        run->lightFactor = {3, 3, 3};
        Enter("Last");
        Settlement::SendCountToServer(true);
        EXPECT_EQ(Settlement::countProtocol().passCountConfig, one.key);
        EXPECT_EQ(Settlement::countProtocol().gameResult, 2);
    }
}

}  // namespace
