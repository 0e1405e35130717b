#include "game/battle/damage/Damage.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/config/tables/Bullets.h"
#include "game/config/tables/Skills.h"
#include "game/lockstep/LvTransform2D.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

// Stays where it was made, and remembers its maker.
class Mark : public LockvaneBehaviour, public ICloneObj {
public:
    static inline std::vector<Mark*> all;
    int spread = 0;
    void Init(const BaseCloneData& data) override {
        spread = dynamic_cast<const CreatePrefabCloneData&>(data).spreadDegree;
        all.push_back(this);
    }
};
const Kinds<Component>::Of<Mark> registered;

class CreatePrefabSkillTest : public BattleTest {
protected:
    CreatePrefabSkillTest() {
        LoadRows<PropertyConfig>({{{"ID", "Hero"}}});
        AddEntity("Hero");
        AddTemplate("Mark",
                    R"({"parts": ["LvTransform2D", ["FastPhysicsItem", {"size": [500, 500]}], "Mark"]})");
        AddTemplate("Fan", R"({"parts": ["LvFollowTransform2D", "NormalBulletLauncher"], "kids": [
            {"n": "Group", "parts": ["LvFollowTransform2D"], "kids": [
             {"n": "Left", "angle": 300, "parts": ["LvFollowTransform2D"]},
             {"n": "Right", "angle": -300, "parts": ["LvFollowTransform2D"]}]}]})");
        AddTemplate("Lanes", R"({"parts": ["LvFollowTransform2D", "GroundStabLauncher"], "kids": [
            {"n": "Lane", "parts": ["LvFollowTransform2D"]}]})");
        LoadRows<LauncherConfig>({{{"ID", "Fan"},
                                   {"LauncherPath", "^^Fan.prefab"},
                                   {"BulletPath", "^^Mark.prefab"},
                                   {"StartLength", "1000;2000"},
                                   {"DelayTime", "200"}},
                                  {{"ID", "Lanes"},
                                   {"LauncherPath", "^^Lanes.prefab"},
                                   {"BulletPath", "^^Mark.prefab"},
                                   {"DeltaLength", "3000"},
                                   {"DeltaTime", "100"},
                                   {"CreateNum", "-1"}}});
        const std::string kind = "CreatePrefabSkill";
        LoadRows<SkillConfig>({
            {{"Id", "Summon"},
             {"ClassName", kind},
             {"CreatePrefabName", "^^Mark.prefab"},
             {"PrefabNum", "3"},
             {"NumLimit", "4"}},
            {{"Id", "Fan"}, {"ClassName", kind}, {"Launcher", "Fan"}},
            {{"Id", "Lanes"}, {"ClassName", kind}, {"Launcher", "Lanes"}},
        });
        hero = Spawn("Hero");
        Mark::all.clear();
    }
    void Use(const std::string& id, FP time) {
        InTick([&] {
            skill = BaseSkill::CreateSkill(id);
            skill->InitUserSkillObj(hero);
            skill->UseSkillDirectly(hero->index);
        });
        PlayFor(time);
    }
    static FP Far(const Mark* mark) { return mark->lvTransform2D()->position().magnitude(); }

    PropertyHolder* hero;
    std::unique_ptr<BaseSkill> skill;
};

TEST_F(CreatePrefabSkillTest, SummonsStandAroundTheirMakerUpToTheirLimit) {
    Use("Summon", FP::EN1);
    EXPECT_EQ(Mark::all.size(), 3);
    for (Mark* mark : Mark::all) EXPECT_GT(Far(mark), 0);
    InTick([&] { skill->UseSkillDirectly(hero->index); });
    PlayFor(FP::EN1);
    EXPECT_EQ(Mark::all.size(), 4);
}

TEST_F(CreatePrefabSkillTest, EntitiesWithoutAColliderCanSummon) {
    AddTemplate("Ghost",
                R"({"parts": ["SerializeData", "LvTransform2D", "BaseStateManager", "PropertyHolder"],
        "data": [["PropertyConfig", "Hero"]]})");
    hero = Spawn("Ghost");
    Use("Summon", FP::EN1);
    EXPECT_EQ(Mark::all.size(), 3);
    auto hook = std::make_shared<SkillPosRotHookData>();
    hook->pos = LvVector2(5, 0);
    InTick([&] {
        skill = BaseSkill::CreateSkill("Summon");
        skill->InitUserSkillObj(hero, hook);
        skill->UseSkillDirectly(hero->index);
    });
    PlayFor(FP::EN1);
    EXPECT_EQ(Mark::all.size(), 6);
}

TEST_F(CreatePrefabSkillTest, AFanShootsFromEachMuzzleUntilTheSkillStops) {
    Use("Fan", FP::EN1);
    ASSERT_EQ(Mark::all.size(), 2);
    EXPECT_GT(Mark::all[0]->lvTransform2D()->position().y, 0);
    EXPECT_LT(Mark::all[1]->lvTransform2D()->position().y, 0);
    EXPECT_NEAR(Far(Mark::all[0]).AsDouble(), 1, 0.01);
    PlayFor(FP::EN1 * 2);
    ASSERT_EQ(Mark::all.size(), 4);
    EXPECT_NEAR(Far(Mark::all[3]).AsDouble(), 2, 0.01);

    Use("Fan", FP::EN1);
    InTick([&] { skill = nullptr; });
    PlayFor(1);
    EXPECT_EQ(Mark::all.size(), 6);
}

TEST_F(CreatePrefabSkillTest, StabsMarchOutwardsAsFarAsTheyReach) {
    Use("Lanes", 1);
    ASSERT_EQ(Mark::all.size(), 6);
    EXPECT_NEAR(Far(Mark::all[0]).AsDouble(), 3, 0.01);
    EXPECT_NEAR(Far(Mark::all[5]).AsDouble(), 18, 0.1);
}

}  // namespace
