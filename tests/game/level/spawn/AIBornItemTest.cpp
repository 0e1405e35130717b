#include <gmock/gmock.h>

#include "game/config/tables/Spawns.h"
#include "game/level/spawn/AIBornItem.h"
#include "tests/game/level/LevelTest.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::SizeIs;

namespace {

struct AIBornItemTest : LevelTest {
    // Adds a spawner on open ground, with these cells in its row.
    Ref<AIBornItem> AddSpawner(Cells cells) {
        cells.insert({{"ID", "Slimes"},
                      {"LifeTime", "-1"},
                      {"Interval", "1000"},
                      {"AIPrefabName", "^^Slime.prefab"},
                      {"Probability", "100"}});
        LoadRows<AIBornConfig>({cells});
        AddTemplate("Spawner",
                    R"({"parts": ["BuilderCreateSerializeData", "LvFollowTransform2D",
            ["AIBornItem", {"size": [1000, 1000]}]], "data": [["AIBornConfig", "Slimes"]],
            "kids": [{"n": "MovePos", "parts": ["LvFollowTransform2D"]}]})");
        SceneObject* made = nullptr;
        InTick([&] {
            made = GameResourceManager::LoadSyncAndSyncInstantiate("^^Spawner.prefab", {5, 0}, 0);
        });
        return made->GetComponent<AIBornItem>();
    }
    static std::vector<PropertyHolder*> Slimes() { return PropertyManager::Instance()->GetHolders("Slime"); }
    static std::vector<int> Places() {
        std::vector<int> places;
        for (PropertyHolder* slime : Slimes())
            places.push_back(FP::Round(slime->lvTransform2D()->position().x).AsInt());
        return places;
    }
};

TEST_F(AIBornItemTest, MonstersAppearInTurnUpToTheLimit) {
    AddSpawner({{"NumLimit", "3"}, {"PlayerNumAddNumArray", "1;2"}});
    PlayFor(FP::Half);
    EXPECT_THAT(Places(), ElementsAre(5, 4));
    PlayFor(3);
    EXPECT_THAT(Slimes(), SizeIs(3));
    InTick([] { Slimes()[0]->DestroyPropertyImmediately(true, false); });
    PlayFor(5);
    EXPECT_THAT(Slimes(), SizeIs(3));
}

TEST_F(AIBornItemTest, ANegativeNumberMeansNoMonsters) {
    AddSpawner({{"PlayerNumAddNumArray", "-5"}});
    PlayFor(1);
    EXPECT_THAT(Slimes(), SizeIs(0));
}

TEST_F(AIBornItemTest, DoesNothingWithoutItsRow) {
    AddSpawner({{"ID", "Others"}});
    PlayFor(1);
    EXPECT_THAT(Slimes(), SizeIs(0));
}

TEST_F(AIBornItemTest, CodeThatWaitsForItHearsOfAllItsMonsters) {
    Ref<AIBornItem> spawner = AddSpawner({{"LifeTime", "1500"}, {"DelayActiveTime", "200"}});
    int ends = 0;
    CheckObjDestroy all([&](const LvVector2&) { ends++; });
    all.AddObjects({spawner->Owner()});
    PlayFor(2);
    ASSERT_THAT(Slimes(), SizeIs(2));
    EXPECT_FALSE(spawner);
    EXPECT_EQ(ends, 0);
    for (PropertyHolder* slime : Slimes()) InTick([&] { slime->DestroyPropertyImmediately(true, false); });
    PlayFor(1);
    EXPECT_EQ(ends, 1);
}

}  // namespace
