#include <gmock/gmock.h>

#include "game/config/tables/Spawns.h"
#include "game/level/spawn/BigAIBornItem.h"
#include "tests/game/level/LevelTest.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

struct BigAIBornItemTest : LevelTest {
    BigAIBornItemTest() {
        for (const char* name : {"Bat", "King"}) AddEntity(name, "\"CharacterHealth\",");
        LoadRows<PropertyConfig>({{{"ID", "Hero"}}, {{"ID", "Slime"}}, {{"ID", "Bat"}}, {{"ID", "King"}}});
        LoadRows<BigAIBornItemConfig>(
            {{{"ID", "Slimes"}, {"Type", "1"}, {"PrefabName", "^^Slime.prefab"}, {"Num", "3"}},
             {{"ID", "Bats"}, {"Type", "1"}, {"PrefabName", "^^Bat.prefab"}, {"Num", "1"}},
             {{"ID", "King"}, {"Type", "2"}, {"PrefabName", "^^King.prefab"}, {"Num", "1"}}});
    }
    Ref<BigAIBornItem> AddSpawner(Cells cells) {
        cells.insert({{"ID", "Waves"}, {"BigAIBornItemConfig", "Slimes"}, {"Probability", "1000"}});
        LoadRows<BigAIBornConfig>({cells});
        AddTemplate("Spawner",
                    R"({"at": [5000, 0], "parts": ["BuilderCreateSerializeData", "LvFollowTransform2D",
            "BigAIBornItem"], "data": [["BigAIBornConfig", "Waves"]], "kids": [
            {"n": "1", "parts": ["LvFollowTransform2D"]}, {"n": "1", "at": [0, 4000], "parts": ["LvFollowTransform2D"]},
            {"n": "2", "at": [0, 8000], "parts": ["LvFollowTransform2D"]}]})");
        SceneObject* made = nullptr;
        InTick([&] { made = GameResourceManager::LoadSyncAndSyncInstantiate("^^Spawner.prefab", {}, 0); });
        return made->GetComponent<BigAIBornItem>();
    }
    static std::vector<PropertyHolder*> All(const char* name) {
        return PropertyManager::Instance()->GetHolders(name);
    }
    void KillAll(const char* name) {
        for (PropertyHolder* one : All(name)) InTick([&] { one->DestroyPropertyImmediately(true, false); });
        PlayFor(FP::Half);
    }
};

TEST_F(BigAIBornItemTest, TheNextWaveComesWhenTheLastIsGone) {
    Ref<BigAIBornItem> spawner =
        AddSpawner({{"LifeType", "1"}, {"DelayActiveTime", "500"}, {"BornTime", "3"}});
    int ends = 0;
    CheckObjDestroy all([&](const LvVector2&) { ends++; });
    all.AddObjects({spawner->Owner()});
    EXPECT_THAT(All("Slime"), IsEmpty());
    PlayFor(1);
    for (int wave = 0; wave < 3; wave++) {
        EXPECT_THAT(All("Slime"), SizeIs(3)) << wave;
        EXPECT_EQ(!spawner, wave == 2);
        EXPECT_EQ(ends, 0);
        KillAll("Slime");
    }
    EXPECT_THAT(All("Slime"), IsEmpty());
    EXPECT_EQ(ends, 1);
}

TEST_F(BigAIBornItemTest, EachRoundEndsWithItsBoss) {
    Ref<BigAIBornItem> spawner = AddSpawner({{"LifeType", "2"},
                                             {"Interval", "1000"},
                                             {"BornTime", "2"},
                                             {"BigRound", "2"},
                                             {"BigBornLoopNum", "1"},
                                             {"BigAIBornItemConfig", "Slimes;Bats"},
                                             {"Probability", "500;500"},
                                             {"AddAIBossConfig", "King"}});
    PlayFor(FP::Half);
    EXPECT_THAT(All("King"), IsEmpty());
    PlayFor(1);
    EXPECT_THAT(All("King"), SizeIs(1));
    PlayFor(2);
    EXPECT_THAT(All("King"), SizeIs(2));
    EXPECT_THAT(All("Slime"), SizeIs(6));  // each round uses another entry
    EXPECT_THAT(All("Bat"), SizeIs(2));
    EXPECT_FALSE(spawner);
}

}  // namespace
