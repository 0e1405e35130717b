#include "game/abilities/skills/HitSkill.h"

#include "game/battle/damage/Health.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/config/tables/Skills.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

// A hero at (0, 0) that looks to the right, with slimes around.
class HitSkillTest : public BattleTest {
protected:
    HitSkillTest() {
        auto row = [](std::string id, std::string shape, Cells cells) {
            cells.insert({{"Id", std::move(id)},
                          {"ClassName", "HitSkill"},
                          {"CollisionType", std::move(shape)},
                          {"Damage", "100;1;1"}});
            return cells;
        };
        LoadRows<SkillConfig>({row("stab", "1", {{"AttackSize", "3000;1000"}}),
                               row("ring", "2", {{"Radius", "2500"}}),
                               row("sweep", "4", {{"Radius", "2500"}, {"AttackSize", "90"}}),
                               row("lost", "2", {{"Radius", "2500"}, {"CollisionTransformName", "Tail"}}),
                               row("odd", "7", {})});
        LoadRows<PropertyConfig>({{{"ID", "Hero"}, {"Strength", "9"}}, {{"ID", "Slime"}, {"Strength", "9"}}});
        for (auto [name, layer] :
             {std::pair("Hero", LayerName::Camp_1), std::pair("Slime", LayerName::Camp_2)}) {
            AddTemplate(
                name,
                Text(R"({{"layer": {0}, "parts": ["SerializeData", "LvTransform2D", "LvCircleCollider2D",
                "FastPhysicsItem", "BaseStateManager", "CharacterHealth", "PropertyHolder"],
                "data": [["PropertyConfig", "{1}"]], "kids": [{{"n": "HitCenter", "parts": ["LvFollowTransform2D"]}},
                {{"n": "HitCircleCenter", "parts": ["LvFollowTransform2D"]}}]}})",
                     static_cast<int>(layer), name));
        }
        hero = Spawn("Hero");
        for (LvVector2 place : {LvVector2(2, 0), LvVector2(-2, 0), LvVector2(0, 2), LvVector2(4, 0)}) {
            slimes.push_back(Spawn("Slime", place));
        }
        PlayFor(1);
    }
    std::unique_ptr<BaseSkill> Make(const std::string& id) {
        auto skill = BaseSkill::CreateSkill(id);
        skill->InitUserSkillObj(hero);
        return skill;
    }
    // The slimes that have lost health since the last call.
    std::vector<int> Hurt() {
        std::vector<int> hurt;
        for (size_t i = 0; i < slimes.size(); i++) {
            int health = slimes[i]->health->curHP();
            if (health < std::exchange(healths[i], health)) hurt.push_back(static_cast<int>(i));
        }
        return hurt;
    }

    PropertyHolder* hero;
    std::vector<PropertyHolder*> slimes;
    int healths[4] = {9, 9, 9, 9};
};

}  // namespace

TEST_F(HitSkillTest, HitsWhatLiesInItsShape) {
    struct {
        std::string skill;
        std::vector<int> hurt;
    } cases[] = {{"stab", {0}}, {"ring", {0, 1, 2}}, {"sweep", {0}}, {"lost", {}}};
    for (auto& [id, hurt] : cases) {
        auto skill = Make(id);
        InTick([&] { skill->UseSkillDirectly(hero->index); });
        EXPECT_EQ(Hurt(), std::vector<int>());
        PlayFor(FP::Two * FP::EN1);
        EXPECT_EQ(Hurt(), hurt) << id;
    }
    EXPECT_ANY_THROW(Make("odd"));
}

// The skill may end at any moment between its use and the answer of its cast.
TEST_F(HitSkillTest, MayEndBeforeItHits) {
    for (int ticks = 0; ticks < 9; ticks++) {
        auto skill = Make("ring");
        InTick([&] { skill->UseSkillDirectly(hero->index); });
        Play(ticks);
        skill.reset();
        Play(3);
        EXPECT_EQ(Hurt().empty(), ticks < 5) << ticks;
    }
}
