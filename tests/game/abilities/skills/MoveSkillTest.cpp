#include "game/battle/Looks.h"
#include "game/battle/control/BaseAIController.h"
#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/BaseStateManager.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/config/tables/Skills.h"
#include "game/lockstep/LvCollider2D.h"
#include "game/lockstep/LvRigidBody2D.h"
#include "game/lockstep/LvTransform2D.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

// A hero at (0, 0) that looks to the right, and a wall from x = 20 on.
class MoveSkillTest : public BattleTest {
protected:
    MoveSkillTest() {
        auto row = [](std::string id, Cells cells) {
            cells.insert({{"Id", std::move(id)}, {"ClassName", "MoveSkill"}, {"Damage", "100;1;1"}});
            cells.insert({{"MoveSpeed", "10000"}, {"MaxLength", "5000"}, {"MinLength", "2000"}});
            return cells;
        };
        LoadRows<SkillConfig>({
            row("asFar", {}),
            row("ahead", {{"MoveType", "1"}, {"HitWidth", "1000"}}),
            row("back", {{"MoveType", "1"}, {"MoveSpeed", "-10000"}}),
            row("far", {{"MoveType", "2"}, {"MaxLength", "30000"}, {"EndDelayTime", "500"}}),
            row("slower", {{"MoveType", "2"}, {"AcceleratedSpeed", "-8000"}}),
            row("tooSlow", {{"MoveType", "2"}, {"MoveSpeed", "4000"}, {"AcceleratedSpeed", "-4000"}}),
            row("offset", {{"MoveType", "2"}, {"MoveOffset", "1000;2000"}}),
            row("follow", {{"MoveType", "3"}, {"FollowTime", "1000"}, {"HitWidth", "1000"}}),
            row("place", {{"MoveType", "4"}, {"MoveOffset", "500;-250"}}),
            row("jump", {{"MoveType", "5"}}),
            row("shown", {{"WarningTime", "500"}}),
            row("strikes", {{"MoveType", "2"}, {"UseSkill", "ring"}, {"UseSkillTimeParam", "0;200"}}),
            {{"Id", "ring"},
             {"ClassName", "HitSkill"},
             {"CollisionType", "2"},
             {"Radius", "9000"},
             {"Damage", "0;1;1"}},
            {{"Id", "hide"},
             {"ClassName", "InOutSkill"},
             {"InTime", "200"},
             {"OffTime", "500"},
             {"OutTime", "300"},
             {"OutUseSkill", "ring"},
             {"OutEffect", "dust"},
             {"OutEffectDelayTime", "500"},
             {"UseSkillDelayTime", "100"}},
        });
        LoadRows<PropertyConfig>(
            {{{"ID", "Hero"}, {"Strength", "9"}, {"BaseMoveSpeed", "5000"}, {"DecayTime", "1000"}},
             {{"ID", "Slime"}, {"Strength", "9"}}});
        for (auto [name, layer] :
             {std::pair("Hero", LayerName::Camp_1), std::pair("Slime", LayerName::Camp_2)}) {
            AddTemplate(name,
                        Text(R"({{"layer": {0}, "parts": ["SerializeData", "LvTransform2D", "LvRigidBody2D",
                "LvCircleCollider2D", "FastPhysicsItem", "BaseStateManager", "CharacterHealth",
                "BasePhysicsController", "BaseBehaviorTree", "BaseAIController", "PropertyHolder"], "data": [["PropertyConfig", "{1}"]],
                "kids": [{{"n": "HitCircleCenter", "parts": ["LvFollowTransform2D"]}}]}})",
                             static_cast<int>(layer), name));
        }
        AddTemplate("Wall", R"({"parts": ["LvTransform2D", ["LvBoxCollider2D", {"size": [2000, 2000]}]]})");
        hero = Spawn("Hero");
        slime = Spawn("Slime", {4, 0});
        InTick([&] { GameResourceManager::LoadSyncAndSyncInstantiate("^^Wall.prefab", {21, 0}, 0); });
        PlayFor(1);
        hero->baseBehaviourTree->targetIndex = slime->index;
    }
    std::unique_ptr<BaseSkill> Make(const std::string& id) {
        auto skill = BaseSkill::CreateSkill(id);
        skill->InitUserSkillObj(hero);
        return skill;
    }
    void Use(BaseSkill& skill) {
        InTick([&] { skill.UseSkillDirectly(hero->index); });
    }
    void ExpectAt(double x, double y) {
        const LvVector2 place = hero->lvTransform2D()->position();
        EXPECT_NEAR(place.x.AsDouble(), x, 0.2);
        EXPECT_NEAR(place.y.AsDouble(), y, 0.2);
    }
    bool IsFree() const {
        return !hero->lvRigidBody2D()->isKinematic() && hero->stateManager->CanMove() &&
               hero->stateManager->CanUse() && hero->stateManager->CanRotate();
    }
    int Lost(const PropertyHolder* holder) { return holder->health->maxHP - holder->health->curHP(); }

    PropertyHolder* hero;
    PropertyHolder* slime;
};

}  // namespace

TEST_F(MoveSkillTest, GoesWhereItsRowSays) {
    struct {
        std::string skill;
        double x, y;
    } cases[] = {{"asFar", 4, 0},  {"ahead", 5, 0},       {"back", -5, 0}, {"far", 19, 0}, {"slower", 5, 0},
                 {"offset", 6, 2}, {"place", 0.5, -0.25}, {"jump", 5, 0},  {"shown", 4, 0}};
    for (auto& [id, x, y] : cases) {
        SCOPED_TRACE(id);
        auto skill = Make(id);
        InTick([&] { hero->physicsController->Move({1, 0}); });
        InTick([&] {
            hero->lvTransform2D()->SetPosition({0, 0});
            hero->physicsController->RotateDirection1(0, true, false);
            skill->UseSkillDirectly(hero->index);
        });
        PlayFor(skill->GetSkillLastTime());
        ExpectAt(x, y);
        EXPECT_TRUE(IsFree());
    }
}

TEST_F(MoveSkillTest, AWideBodyDoesNotEndInAWall) {
    dynamic_cast<LvCircleCollider2D&>(*hero->lvCollider2D()).SetRadius(FP(13) * FP::EN1);
    struct {
        const char* skill;
        LvVector2 from;
        double x, y;
    } cases[] = {{"far", {0, 0}, 18.7, 0}, {"offset", {15, FP(-1) / 2}, 21, 2.3}};  // before it and beside it
    for (auto& [id, from, x, y] : cases) {
        SCOPED_TRACE(id);
        auto dash = Make(id);
        InTick([&] { hero->physicsController->Move({1, 0}); });
        InTick([&] {
            hero->lvTransform2D()->SetPosition(from);
            dash->UseSkillDirectly(hero->index);
        });
        while (hero->pos() == from) Play(1);
        for (LvVector2 last = from; last != hero->pos(); Play(1)) last = hero->pos();
        ExpectAt(x, y);
    }
}

TEST_F(MoveSkillTest, HurtsThoseOnItsWayTwiceASecond) {
    auto dash = Make("ahead");
    Use(*dash);
    PlayFor(1);
    EXPECT_EQ(Lost(slime), 1);
    ExpectAt(5, 0);

    auto follow = Make("follow");
    Use(*follow);
    PlayFor(2);
    EXPECT_EQ(Lost(slime), 3);
    EXPECT_LT(LvVector2::Distance(hero->pos(), slime->pos()), 1);
    EXPECT_TRUE(IsFree());
}

TEST_F(MoveSkillTest, UsesItsOwnSkillsOnTheWay) {
    auto skill = Make("strikes");
    Use(*skill);
    PlayFor(2);
    EXPECT_EQ(Lost(slime), 3);  // after 0, 0.2 and 0.4 s
}

// The skill may end at any moment, whatever it is waiting for.
TEST_F(MoveSkillTest, SetsItsUserFreeWhenItEnds) {
    for (const char* id : {"ahead", "follow", "tooSlow", "jump", "hide"}) {
        for (int ticks = 0; ticks < 33; ticks += 3) {
            SCOPED_TRACE(Text("{0} {1}", id, ticks));
            auto skill = Make(id);
            Use(*skill);
            Play(ticks);
            if (ticks % 2 == 0) InTick([&] { skill->Stop(hero->index); });
            skill.reset();
            EXPECT_TRUE(IsFree());
            EXPECT_FALSE(hero->fastPhysicsItem->isDisable());
            Play(1);
            const LvVector2 place = hero->pos();
            Play(5);
            EXPECT_LT(LvVector2::Distance(hero->pos(), place), FP::Half);  // a slime may push it
        }
    }
}

TEST_F(MoveSkillTest, TheLastOfTwoAtOnceMovesItsUser) {
    MapLogicPositionPower& power = hero->lvTransform2D()->mapLogicPositionPower;
    power = MapLogicPositionPower::IsOnlyAtMovingAblePlace;
    auto first = Make("ahead"), second = Make("offset");
    InTick([&] { hero->physicsController->Move({1, 0}); });
    Use(*first);
    PlayFor(FP::EN1 * 3);
    const LvVector2 start = hero->pos();
    Use(*second);
    PlayFor(2);
    ExpectAt(start.x.AsDouble() + 6, 2);
    EXPECT_TRUE(IsFree());
    EXPECT_EQ(power, MapLogicPositionPower::IsOnlyAtMovingAblePlace);
}

// A late effect is still shown after the end of the move, but not after the end of the skill.
TEST_F(MoveSkillTest, ShowsItsEffectsInTime) {
    int shown = 0;
    *Effects::show = [&](const auto&...) { shown++; };
    for (bool isKept : {true, false}) {
        auto skill = Make("hide");
        Use(*skill);
        PlayFor(FP(8) * FP::EN1);
        if (!isKept) skill = nullptr;
        PlayFor(1);
        EXPECT_EQ(shown, 1);
    }
    *Effects::show = {};
}

TEST_F(MoveSkillTest, ComesOutAtItsTarget) {
    auto skill = Make("hide");
    Use(*skill);
    PlayFor(FP::Half);
    EXPECT_TRUE(hero->fastPhysicsItem->isDisable());
    ExpectAt(0, 0);
    PlayFor(FP::Two * FP::EN1);
    EXPECT_FALSE(hero->fastPhysicsItem->isDisable());
    EXPECT_LT(LvVector2::Distance(hero->pos(), slime->pos()), 1);
    EXPECT_EQ(Lost(slime), 0);
    EXPECT_FALSE(IsFree());
    PlayFor(FP::Half);
    EXPECT_EQ(Lost(slime), 1);
    EXPECT_TRUE(IsFree());
}
