#include "game/battle/objects/CloneData.h"
#include "game/battle/objects/PrefabInit.h"
#include "game/config/tables/SceneObjects.h"
#include "game/core/IPoolObj.h"
#include "game/lockstep/LvTransform2D.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

using Calls = std::vector<std::string>;
Calls calls;
Calls TakeCalls() { return std::exchange(calls, {}); }

class Pooled : public LockvaneBehaviour, public IPoolObj {
public:
    void OnSyncedStart() override { calls.push_back("start"); }
    void PoolStartImmediately() override { calls.push_back("immediately"); }
    void PoolStart() override { calls.push_back("pool start"); }
    void ResetObj() override { calls.push_back("reset"); }
};
const Kinds<Component>::Of<Pooled> pooled;

class NamedPrefabInit : public PrefabInit {
    void SetUp(const PrefabInitConfigRow& row) override { calls.push_back("set up " + row.ID); }
};
const Kinds<Component>::Of<NamedPrefabInit> named;

class GameResourceManagerTest : public BattleTest {
protected:
    GameResourceManagerTest() {
        AddTemplate("Slime", R"({"parts": ["LvTransform2D", "Pooled", "NamedPrefabInit"]})");
        LoadRows<PrefabInitConfig>({{{"ID", "Green"}, {"BasePrefabName", "^^Slime.prefab"}},
                                    {{"ID", "Red"}, {"BasePrefabName", "^^Slime.prefab"}}});
        TakeCalls();
    }

    static SceneObject* Make(std::string_view name, CheckNumLimitHelper* limit = nullptr) {
        return GameResourceManager::LoadSyncAndSyncInstantiate(name, LvVector2(3, 4), 0, limit);
    }
};

}  // namespace

TEST_F(GameResourceManagerTest, UsesAnObjectAgainForEveryRowOfItsTemplate) {
    SceneObject* slime = nullptr;
    InTick([&] {
        slime = Make("Green");
        EXPECT_EQ(TakeCalls(), Calls{"set up Green"});
    });
    EXPECT_EQ(TakeCalls(), Calls{"start"});

    LifeRef<SceneObject> waiting = slime;
    LifeRef<Pooled> part = slime->GetComponent<Pooled>();
    InTick([&] {
        GameResourceManager::SyncReturn(slime);
        GameResourceManager::SyncReturn(slime);
        EXPECT_EQ(TakeCalls(), Calls{"reset"});
        EXPECT_EQ(Make("Red"), slime);
        EXPECT_NE(Make("Red"), slime);
        EXPECT_EQ(TakeCalls(), (Calls{"set up Red", "immediately", "set up Red"}));
    });
    EXPECT_FALSE(waiting);
    EXPECT_FALSE(part);
    EXPECT_EQ(TakeCalls(), (Calls{"start", "pool start", "start"}));
    EXPECT_EQ(slime->GetComponent<LvTransform2D>()->position(), LvVector2(3, 4));
}

TEST_F(GameResourceManagerTest, AnObjectGivenBackInTheSameTickStaysInThePool) {
    SceneObject* slime = nullptr;
    InTick([&] { slime = Make("Green"); });
    InTick([&] {
        GameResourceManager::SyncReturn(slime);
        Make("Green");
        GameResourceManager::SyncReturn(slime);
        TakeCalls();
    });
    EXPECT_EQ(TakeCalls(), Calls());
    EXPECT_FALSE(slime->IsActive());

    InTick([&] {  // the same for an object that would appear later
        const FP delay = LockvaneManager::DeltaTime() * 2;
        EXPECT_EQ(GameResourceManager::LoadSyncAndSyncInstantiate("Green", {}, 0, delay), slime);
        GameResourceManager::SyncReturn(slime);
    });
    Play(4);
    EXPECT_FALSE(slime->IsActive());

    InTick([&] { GameResourceManager::SyncDestroy(slime); });
    Play(2);
    InTick([&] { EXPECT_TRUE(Make("Green")->IsActive()); });
}

TEST_F(GameResourceManagerTest, AnObjectDestroyedInTheTickOfItsReuseDisturbsNothing) {
    SceneObject *first = nullptr, *second = nullptr;
    InTick([&] {
        first = Make("Green");
        second = Make("Green");
    });
    InTick([&] {
        GameResourceManager::SyncReturn(first);
        GameResourceManager::SyncReturn(second);
        GameResourceManager::SyncDestroy(Make("Green"));
        Make("Green");
        TakeCalls();
    });
    EXPECT_EQ(TakeCalls(), (Calls{"pool start", "start"}));
}

TEST_F(GameResourceManagerTest, ALimitCountsWhatIsAlive) {
    CheckNumLimitHelper limit;
    limit.Init(2);
    InTick([&] {
        SceneObject* first = Make("Green", &limit);
        SceneObject* second = Make("^^Slime.prefab", &limit);
        EXPECT_FALSE(Make("Green", &limit));
        GameResourceManager::SyncReturn(first);
        SceneObject* third = Make("Green", &limit);
        EXPECT_TRUE(third);

        limit.Init(1);
        SceneObject* fourth = Make("Green", &limit);
        GameResourceManager::SyncDestroy(second);  // this one isn't counted any more
        EXPECT_FALSE(Make("Green", &limit));
        GameResourceManager::SyncDestroy(fourth);
        EXPECT_TRUE(Make("Green", &limit));
    });
}
