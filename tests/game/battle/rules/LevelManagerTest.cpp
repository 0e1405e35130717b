#include "game/battle/rules/LevelManager.h"

#include "engine/base/InTick.h"
#include "engine/world/SerializeData.h"
#include "game/config/tables/Difficulty.h"
#include "game/run/RoomCustomDataManager.h"
#include "tests/game/config/TableRows.h"
#include "tests/game/lockstep/LocalLockstep.h"

using namespace vobrk;

namespace {

class LevelManagerTest : public LocalLockstep {
protected:
    static Cells Level(const std::string& id, const std::string& blood) {
        return {{"ID", id},
                {"MonsterBloodRatio", blood},
                {"PlayerRatio", "1200;1;1;1"},
                {"ShopGoldRatio", "1500;1;1;1"},
                {"FallGoldNumRatio", "500;1;1;1"},
                {"OnePlayerAIBornItemAddNum", "4;1000"},
                {"CardSurelyNum1", "1"},
                {"CardProbability1", "0;10"},
                {"CardConfig1", "Weak;Strong"}};
    }

    LevelManagerTest() {
        LoadRows<LevelConfig>({Level("402303", "1500"), Level("40003", "3000")});
        LoadRows<TimeLevelConfig>({});
        StartScene();
        Play(16);
    }

    InTick inTick;  // the tests act for the simulation
};

}  // namespace

TEST_F(LevelManagerTest, TheRunDecidesWhichRowCounts) {
    RoomState& room = *RoomCustomDataManager::Instance();
    room.level = 3;
    room.gameType = 2;
    room.difficulty = 3;
    room.chapterDifficulty = 2;
    room.lightFactor = {7};  // these don't count in the hardest long runs
    LevelManager::Init();
    EXPECT_EQ(LevelManager::CalculateBlood(1000), 1800);
    EXPECT_EQ(LevelManager::CalculateShopGold(101), 151);  // slightly below the half
    EXPECT_EQ(LevelManager::CalculateFallGoldNum(9), 4);
    EXPECT_EQ(LevelManager::CalculateAIBornAddNum(), 4);
    EXPECT_EQ(LevelManager::CalculateAIBornNextRoundNum(), 0);
    EXPECT_EQ(LevelManager::GetAddBaseCard(), std::vector<std::string>{"Strong"});

    LevelManager::DreamCalculateLevel(3);
    EXPECT_EQ(LevelManager::CalculateBlood(1000), 1800);
    LevelManager::DreamCalculateLevel(4);
    EXPECT_EQ(LevelManager::CalculateBlood(1000), 3600);
    LevelManager::DreamCalculateLevel(6);  // no such row
    EXPECT_EQ(LevelManager::CalculateBlood(1000), 1000);
    EXPECT_TRUE(LevelManager::GetAddBaseCard().empty());
}

TEST_F(LevelManagerTest, ScenesMayGrowHarderWithTime) {
    auto* scene = World::Create("SceneSerializeData")->AddComponent<SceneSerializeData>();
    scene->SetValue("Siege", "");
    std::vector<Cells> rows;
    for (auto& [id, blood] :
         {std::pair{"Siege_1", "1000"}, {"Siege_2", "2000"}, {"Other", "9000"}, {"Siege_3", "3000"}}) {
        rows.push_back(Level(id, blood));
        rows.back()["Time"] = "200";
    }
    LoadRows<TimeLevelConfig>(rows);
    LevelManager::Init();
    EXPECT_EQ(LevelManager::CalculateBlood(1000), 1000);
    Play(1);  // the first row never counts
    EXPECT_EQ(LevelManager::CalculateBlood(1000), 2400);
    Play(20);
    EXPECT_EQ(LevelManager::CalculateBlood(1000), 3600);
    LevelManager::SetIsNeedCalculate(false);
    EXPECT_EQ(LevelManager::CalculateBlood(1000), 1000);
}
