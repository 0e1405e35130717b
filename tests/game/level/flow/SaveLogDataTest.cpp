#include "game/level/flow/SaveLogDataManager.h"

#include <gmock/gmock.h>

#include "tests/game/level/RunTest.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

TEST_F(RunTest, CountsOfShopsAndChestsGoAlongWithTheRun) {
    AddStage("First", R"(["NextScene", "Second"])");
    AddStage("Second", "");
    Enter("First");
    SaveLogDataManager& counts = *SaveLogDataManager::Instance();
    InTick([&] { counts.BeginUseShop(Hero()); });
    PlayFor(2);
    InTick([&] {
        counts.EndUseShop(Hero());
        counts.Buy(Hero(), SaveLogDataManager::Card, 30);
        counts.Buy(Hero(), 2, 5);
        counts.FallTreasure(0x43CFFF, 0, -1);
        counts.FallTreasure(0x43CFFF, 0, 2);  // there is no such player
        counts.FallTreasure(0x43CFFF, 2, 1);
        counts.FallTreasure(0, 1, 1);
    });
    EXPECT_GE(counts.playerUseShopTimeInWholeGame.at(0), 2000);

    InTick([] { TriggerManager::instance()->ChangeScene(nullptr, ChangeSceneType::Portal); });
    WaitFor("Second");
    const SaveLogDataManager& later = *SaveLogDataManager::Instance();
    EXPECT_THAT(later.playerUseShopNumInWholeGame, ElementsAre(1));
    EXPECT_THAT(later.PlayerUseGoldInShopInWholeGame, ElementsAre(35));
    EXPECT_THAT(later.playerBuyCardInShopInWholeGame, ElementsAre(1));
    EXPECT_THAT(later.playerBuyWeaponInShopInWholeGame, ElementsAre(0));
    EXPECT_THAT(later.blueTreasure, ElementsAre(1));
    EXPECT_THAT(later.pocket, ElementsAre(1));
}

}  // namespace
