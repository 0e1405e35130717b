#include "game/config/Fairness.h"

#include <gmock/gmock.h>

#include "engine/assets/AssetPackage.h"
#include "game/config/tables/CardPools.h"
#include "game/config/tables/GiftPacks.h"
#include "game/config/tables/LobbyShop.h"
#include "game/config/tables/Tasks.h"
#include "tests/game/config/TableRows.h"
#include "tests/service/RestoredTables.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

TEST(FairnessTest, MoneyBuysNoStrengthAndOddsAddUp) {
    AssetPackage::Default().AddFolder("content/tables");
    {
        RestoredTables tables;
        AssetLoadConfig content(UnloadChoice::UnloadImmediately);
        ConfigManager::Init(content, true);
        EXPECT_THAT(FindUnfairRows(), ElementsAre());
        LoadRows<GiftpackConfig>({{{"ID", "1"}, {"Type", "4;0"}, {"Num", "5;5"}, {"Price", "100"}},
                                  {{"ID", "2"}, {"Type", "0"}, {"Num", "5"}}});
        LoadRows<MagicBoxManualConfig>(
            {{{"ID", "6"},
              {"SpecialType", "7"},
              {"SpecialCard", "Fire_FlameFusionCard;GildedFire_FlameFusionCard"}}});
        LoadRows<OutsideShopItemConfig>(
            {{{"ID", "3"}, {"CostType", "0;4"}, {"GetType", "2302;2302"}, {"GetNum", "1;1"}}});
        LoadRows<TaskConfig>({{{"ID", "5"}, {"NeedNumType", "39;1"}, {"Type", "2302;2302"}}});
        LoadRows<NewCardPoolConfig>(
            {{{"ID", "Base"}, {"BaseRarityProbability", "720;240;50"}, {"SingleCostType", "0;4"}}});
        EXPECT_THAT(FindUnfairRows(),
                    ElementsAre("GiftpackConfig 1: money buys 0, which is no look",
                                "MagicBoxManualConfig 6: money buys Fire_FlameFusionCard, which isn't for "
                                "collectors",
                                "OutsideShopItemConfig 3: money buys 2302, which is no look",
                                "TaskConfig 5: money buys 2302, which is no look",
                                "NewCardPoolConfig Base: money buys 7, which is no look",
                                "NewCardPoolConfig Base: the odds make 1010, not 1000"));
    }
    AssetPackage::Default().Clear();
}

}  // namespace
