#include "game/battle/control/BaseAIController.h"
#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Skills.h"
#include "game/lockstep/LvTransform2D.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

class FollowersTest : public BattleTest {
protected:
    FollowersTest() {
        LoadRows<SkillConfig>({{{"Id", "bang"},
                                {"ClassName", "HitSkill"},
                                {"CollisionType", "2"},
                                {"Radius", "1000"},
                                {"Damage", "0;10;10"}},
                               {{"Id", "rise"}, {"ClassName", "RebornSkill"}, {"Damage", "600;0;0"}}});
        LoadRows<SkillContainerConfig>(
            {{{"Id", "fuse"}, {"AccumlateTime", "200"}, {"AccumlateSkill", "bang"}}});
        LoadRows<SkillHolderConfig>({{{"Id", "fuse"}, {"SkillContainerName", "fuse"}}});
        LoadRows<PropertyConfig>({{{"ID", "Hero"}, {"Strength", "100"}},
                                  {{"ID", "Slime"}, {"Strength", "100"}},
                                  {{"ID", "Bomb"}, {"LiveTime", "1000"}, {"BaseSkillHolder", "fuse"}},
                                  {{"ID", "Shield"}, {"LiveTime", "2000"}}});
        Add("Hero", 8, R"("CharacterHealth", "BasePhysicsController", )");
        Add("Slime", 10, R"("CharacterHealth", )");
        Add("Bomb", 8, R"("BaseSkillController", "FollowBombAIController", )",
            R"(, ["MoveSpeed", "10000"], ["ExplodeTime", "1000"])");
        Add("Shield", 10, R"(["OldShieldAIController", {"shieldType": 1}], )",
            R"(, ["OffsetX", "1000"], ["OffsetY", "0"], ["BaseRotation", "90"])");
        hero = Spawn("Hero");
    }
    static void Add(const std::string& name, int layer, const std::string& parts,
                    const std::string& data = "") {
        AddTemplate(name, Text(R"({{"layer": {0}, "parts": ["SerializeData", "LvTransform2D",
            "LvCircleCollider2D", "FastPhysicsItem", "BaseStateManager", {1} "PropertyHolder"],
            "data": [["PropertyConfig", "{2}"]{3}],
            "kids": [{{"n": "HitCircleCenter", "parts": ["LvFollowTransform2D"]}}]}})",
                               layer, parts, name, data));
    }
    PropertyHolder* hero;
};

TEST_F(FollowersTest, ABombWithoutOrdersLeapsToItsTargetAndExplodes) {
    PropertyHolder* slime = Spawn("Slime", {3, 0});
    PropertyHolder* bomb = Spawn("Bomb");
    InTick([&] { bomb->baseBehaviourTree->targetIndex = slime->index; });
    PlayFor(FP(11) * FP::EN1);  // the charge begins after 1 s and takes 0.2 s
    EXPECT_EQ(bomb->pos(), LvVector2());
    PlayFor(FP(8) * FP::EN1);  // a leap takes at least 0.5 s
    EXPECT_NEAR(bomb->pos().x.AsDouble(), 3, 0.1);
    EXPECT_EQ(slime->health->curHP(), 100);
    PlayFor(FP(5) * FP::EN1);  // half of the explosion
    EXPECT_EQ(slime->health->curHP(), 90);
    EXPECT_FALSE(bomb->isDead());
    PlayFor(FP(5) * FP::EN1);
    EXPECT_TRUE(bomb->isDead());
}

TEST_F(FollowersTest, ABombThatRisesAgainGoesOffAgain) {
    LoadRows<PropertyConfig>(
        {{{"ID", "Bomb"}, {"LiveTime", "1000"}, {"BaseSkillHolder", "fuse"}, {"AutoUseSkillOnDead", "rise"}},
         {{"ID", "Slime"}, {"Strength", "100"}}});
    const PropertyHolder* slime = Spawn("Slime", {3, 0});
    PropertyHolder* bomb = Spawn("Bomb");
    InTick([&] { bomb->baseBehaviourTree->targetIndex = slime->index; });
    PlayFor(3);
    EXPECT_EQ(slime->health->curHP(), 90);
    PlayFor(3);
    EXPECT_EQ(slime->health->curHP(), 80);
}

TEST_F(FollowersTest, AShieldTurnsWithItsOwnerWithinAQuarterAndDiesWithIt) {
    auto raise = [&] {
        PropertyHolder* shield = Spawn("Shield");
        InTick([&] {
            PropertyHolderCloneData data;
            data.holder = hero;
            InitCloneObjs(shield->Owner(), data);
        });
        return shield;
    };
    PropertyHolder* shield = raise();
    EXPECT_EQ(shield->Owner()->layer, hero->Owner()->layer);
    for (auto [aim, turned] : {std::pair(30, 30), {60, -30}, {-100, -10}, {45, -45}, {80, -10}}) {
        InTick([&] { hero->physicsController->RotateDirection1(aim, true, false); });
        Play(1);
        EXPECT_NEAR(shield->lvTransform2D()->rotation().AsDouble(), 90 + turned, 0.01) << aim;
        EXPECT_LT(LvVector2::Distance(shield->pos(), LvVector2::RotateByOrigin({1, 0}, turned)), FP::EN2);
    }
    PlayFor(2);
    EXPECT_TRUE(shield->isDead());  // its time is up

    shield = raise();
    InTick([&] { hero->DestroyProperty(false, false); });
    Play(2);
    EXPECT_TRUE(shield->isDead());
}

}  // namespace
