#include "game/abilities/bullets/MoveHelper.h"
#include "game/config/tables/Bullets.h"
#include "tests/game/abilities/bullets/ShootingTest.h"

using namespace vobrk;

namespace {

class BaseBulletTest : public ShootingTest {
protected:
    BaseBulletTest() {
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
    }
};

TEST_F(BaseBulletTest, StopsAtTheFirstItHitsOrFliesOnAsItsRowSays) {
    CharacterHealth &near = AddSlime({2, 0}), &middle = AddSlime({4, 0}), &far = AddSlime({6, 0});
    PlayFor(FP::EN1);
    BaseBullet* first = Shoot("Plain");
    PlayFor(1);
    EXPECT_EQ(near.curHP(), 90);
    EXPECT_EQ(middle.curHP(), 100);
    EXPECT_FALSE(first->Owner()->IsActive());

    // The next bullet is the same object. It must fly and hit like a new one.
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

TEST_F(BaseBulletTest, OutlivesItsShooter) {
    CharacterHealth& slime = AddSlime({5, 0});
    PlayFor(FP::EN1);
    Shoot("Plain");
    InTick([&] { hero->Destroy(); });
    PlayFor(1);
    EXPECT_EQ(slime.curHP(), 90);
}

TEST_F(BaseBulletTest, AnArrowSticksForTwoSecondsInItsTarget) {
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
