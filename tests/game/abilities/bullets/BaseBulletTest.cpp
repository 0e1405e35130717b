#include "game/abilities/bullets/BaseBullet.h"

#include "game/abilities/bullets/MoveHelper.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
#include "game/config/tables/Bullets.h"
#include "game/core/LayerName.h"
#include "game/lockstep/LvTransform2D.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

class BaseBulletTest : public BattleTest {
protected:
    BaseBulletTest() {
        LoadRows<PropertyConfig>({{{"ID", "Hero"}}, {{"ID", "Slime"}, {"Strength", "100"}}});
        LoadRows<BulletConfig>({
            {{"BulletName", "Plain"}, {"MoveSpeed", "10000;0;0;0"}, {"LiveTime", "1000"}},
            {{"BulletName", "Sharp"},
             {"MoveSpeed", "10000;0;0;0"},
             {"LiveTime", "1000"},
             {"PenetrateNum", "1"}},
            {{"BulletName", "Seeker"},
             {"MoveSpeed", "4000;0;0;0"},
             {"LiveTime", "2000"},
             {"MoveChangeDeltaTime", "100"},
             {"MoveParam", "3;20000;20000;7200;4000"},
             {"MoveSpeedChange", "4000;0;0;0"},
             {"SpreadDegreeChange", "0"}},
        });
        for (const char* name : {"Plain", "Sharp", "Seeker"}) {
            AddTemplate(name, Text(R"({{"parts": ["SerializeData", "LvTransform2D",
                ["FastPhysicsTrigger", {{"size": [300, 300]}}], "BaseBullet"], "data": [["BulletConfig", "{0}"]]}})",
                                   name));
        }
        AddTemplate("Arrow", R"({"parts": ["SerializeData", "LvTransform2D",
            ["FastPhysicsTrigger", {"size": [300, 300]}], "ArrowBullet"], "data": [["BulletConfig", "Plain"]]})");
        AddEntity("Hero", R"("CharacterHealth", )");
        AddEntity("Slime", R"("CharacterHealth", )");
        hero = Spawn("Hero");
        hero->Owner()->layer = int(LayerName::Camp_1);
        hero->RefreshLayerMask();
        damage->damageParam.damageMin = damage->damageParam.damageMax = 10;
    }
    CharacterHealth& AddSlime(LvVector2 place) {
        PropertyHolder* slime = Spawn("Slime", place);
        slime->Owner()->layer = int(LayerName::Camp_2);
        slime->fastPhysicsItem->SetLayer(slime->Owner()->layer);
        return *slime->health;
    }
    BaseBullet* Shoot(const std::string& name) {
        BaseBullet* bullet = nullptr;
        InTick([&] {
            auto* object = GameResourceManager::LoadSyncAndSyncInstantiate("^^" + name + ".prefab", {}, 0);
            bullet = object->GetComponent<BaseBullet>();
            CreatePrefabCloneData data;
            data.holder = hero;
            data.attackLayerMask = hero;
            data.damage = damage;
            bullet->Init(data);
        });
        return bullet;
    }
    PropertyHolder* hero;
    std::shared_ptr<BaseDamage> damage = std::make_shared<BaseDamage>();
};

TEST_F(BaseBulletTest, StopsAtTheFirstItHitsOrFliesOnAsItsRowSays) {
    CharacterHealth &near = AddSlime({2, 0}), &middle = AddSlime({4, 0}), &far = AddSlime({6, 0});
    PlayFor(FP::EN1);
    BaseBullet* first = Shoot("Plain");
    PlayFor(1);
    EXPECT_EQ(near.curHP(), 90);
    EXPECT_EQ(middle.curHP(), 100);
    EXPECT_FALSE(first->Owner()->IsActive());

    // The next one is the same object: it must fly and hit as if it were new.
    EXPECT_EQ(Shoot("Plain"), first);
    PlayFor(1);
    EXPECT_EQ(near.curHP(), 80);

    Shoot("Sharp");
    PlayFor(1);
    EXPECT_EQ(near.curHP(), 70);
    EXPECT_EQ(middle.curHP(), 90);
    EXPECT_EQ(far.curHP(), 100);
}

TEST_F(BaseBulletTest, HitsWhoeverItTurnsTo) {
    CharacterHealth& slime = AddSlime({-1, 3});
    PlayFor(FP::EN1);
    BaseBullet* seeker = Shoot("Seeker");
    PlayFor(2);
    EXPECT_EQ(slime.curHP(), 90);
    EXPECT_TRUE(seeker->isDestroy);
}

TEST_F(BaseBulletTest, OutlivesWhoeverShotIt) {
    CharacterHealth& slime = AddSlime({5, 0});
    PlayFor(FP::EN1);
    Shoot("Plain");
    InTick([&] { hero->DestroyPropertyImmediately(false, false); });
    PlayFor(1);
    EXPECT_EQ(slime.curHP(), 90);
}

TEST_F(BaseBulletTest, AnArrowSticksForTwoSecondsInWhatItStruck) {
    BaseBullet* missed = Shoot("Arrow");
    PlayFor(FP(11) * FP::EN1);
    EXPECT_FALSE(missed->Owner()->IsActive());

    CharacterHealth& slime = AddSlime({2, 0});
    PlayFor(FP::EN1);
    BaseBullet* arrow = Shoot("Arrow");
    PlayFor(2);
    EXPECT_EQ(slime.curHP(), 90);
    EXPECT_TRUE(arrow->isDestroy);
    EXPECT_TRUE(arrow->Owner()->IsActive());
    PlayFor(FP::Half);
    EXPECT_FALSE(arrow->Owner()->IsActive());
}

}  // namespace
