#include "game/battle/Talk.h"
#include "game/battle/drops/Protection.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/Skills.h"
#include "game/lockstep/LvTransform2D.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

class Stone : public LockvaneBehaviour, public IThrowForSinglePlayer, public IShoppingProtect {
public:
    static inline std::vector<Stone*> all;
    Stone() { all.push_back(this); }
};
const Kinds<Component>::Of<Stone> stone;

// Talks to whoever is at the well.
class Visitor : public Component, public ITalker, public INpcTalker {
public:
    PropertyHolder* host = nullptr;
    bool isEnterTalk() const override { return host; }
    INpcTalker* npcTalker() const override { return const_cast<Visitor*>(this); }
    bool IsTalk(FastPhysicsItem*) const override { return false; }
    void Talk(FastPhysicsItem*) override {}
    void AutoTalk(FastPhysicsItem*) override {}
    void EndAutoTalk() override {}
    void SetTalkSelect(int) override {}
    void SetOtherMessage(const std::string&) override {}
    bool isTalking() const override { return true; }
    PropertyHolder* Holder() const override { return host; }
    void SetTalkTree(const std::string&) override {}
};
const Kinds<Component>::Of<Visitor> visitor;

class FallSkillTest : public BattleTest {
protected:
    FallSkillTest() {
        LoadRows<PropertyConfig>({{{"ID", "Hero"}}});
        LoadRows<MaterialFallConfig>({{{"ID", "Stone"}, {"PrefabPath", "^^Stone.prefab"}}});
        auto row = [](std::string fallType) {
            return Cells{{"Id", fallType},        {"ClassName", "FallSkill"},
                         {"FallType", fallType},  {"ItemId", "Stone"},
                         {"Type", "6"},           {"Num", "1"},
                         {"Probability", "1000"}, {"Damage", "200"}};
        };
        LoadRows<SkillConfig>({row("-1"), row("0"), row("1")});
        AddEntity("Hero", R"("Visitor", )");
        AddTemplate("Stone", R"({"parts": ["LvTransform2D", "Stone"]})");
        hero = Spawn("Hero");
        Stone::all.clear();
    }
    void Use(const std::string& id) {
        Stone::all.clear();
        InTick([&] {
            skill = BaseSkill::CreateSkill(id);
            skill->InitUserSkillObj(hero);
            skill->UseSkillDirectly(hero->index);
        });
    }

    PropertyHolder* hero;
    std::unique_ptr<BaseSkill> skill;
};

}  // namespace

TEST_F(FallSkillTest, ThingsFallForAllForEachOrForOne) {
    struct {
        std::string type;
        int seenBy, keptFor;
    } cases[] = {{"-1", -1, 0}, {"0", 1, 0}, {"1", hero->index, hero->index}};
    for (auto& [type, seenBy, keptFor] : cases) {
        SCOPED_TRACE(type);
        Use(type);
        EXPECT_EQ(Stone::all.size(), 0);
        PlayFor(FP::Half);
        ASSERT_EQ(Stone::all.size(), 1);
        EXPECT_EQ(Stone::all[0]->canSeePlayerIndex, seenBy);
        EXPECT_EQ(Stone::all[0]->protectHolderIndex, keptFor);
    }
}

TEST_F(FallSkillTest, GiftsInATalkLieBesideTheGiverAtOnce) {
    hero->GetComponent<Visitor>()->host = Spawn("Hero", {20, 0});
    Use("-1");
    Play(2);
    ASSERT_EQ(Stone::all.size(), 1);
    EXPECT_GT(Stone::all[0]->lvTransform2D()->position().x, 15);
}
