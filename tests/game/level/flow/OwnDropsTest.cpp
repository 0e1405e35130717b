#include "game/level/flow/OwnDrops.h"

#include <gmock/gmock.h>

#include "game/config/GameType.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/Materials.h"
#include "game/run/RoomCustomDataManager.h"
#include "tests/game/level/RunTest.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::Pair;

namespace {

TEST_F(RunOfTwo, FallenPlayersGetTheDropsThatOnlyTheyCanSee) {
    const GameTicks ticks;
    LoadRows<MaterialConfig>({{{"ID", "5"}}, {{"ID", "6"}}});
    LoadRows<MaterialFallConfig>({{{"ID", "Fortune"}, {"MaterialConfig", "5"}, {"Num", "10"}},
                                  {{"ID", "Feed"}, {"MaterialConfig", "6"}, {"Num", "3"}}});
    LoadRows<TreasureConfig>({{{"ID", "Chest"},
                               {"Type", "6"},
                               {"ItemId", "Feed"},
                               {"Probability", "100"},
                               {"Num", "1"},
                               {"DelayTime", "400"}}});
    constexpr auto trigger =
        R"({{"n": "{0}", "at": [{1}, 3000], "layer": 24, "parts": ["BuilderCreateSerializeData",
        "LvTransform2D", "FastPhysicsItem", ["OnceTrigger", {{"triggerType": {2}}}]], "data": [["{3}", "{4}"]]}})";
    AddTemplate("^^MaterialTrigger.prefab", Text(trigger, "Material", 0, 21, "ConfigKey", ""));
    run->gameType = GameType::SZBattle;
    AddStage("Stage_01", "",
             ", " + Text(trigger, "Fortune", 3000, 21, "ConfigKey", "Fortune") + ", " +
                 Text(trigger, "Chest", -3000, 3, "TreasureConfig", "Chest"));
    Enter("Stage_01");
    for (const char* own : {"Fortune", "Chest"})
        World::Find(own)->GetComponent<BaseTrigger>()->canSeePlayerIndex = 2;
    InNextTick([] {
        Player(2).DestroyProperty(false, false);
        TriggerManager::CreateWarpGate({5, 0}, true);
    });
    Ticks(3);
    InNextTick([] { Player(1).lvTransform2D()->SetPosition({5, 0}); });
    Ticks(12);
    EXPECT_THAT(ends, ElementsAre(true));
    EXPECT_TRUE(Player(1).materialDic.empty());
    EXPECT_THAT(std::map(Player(2).materialDic.begin(), Player(2).materialDic.end()),
                ElementsAre(Pair(0, 10), Pair(1, 3)));
}

}  // namespace
