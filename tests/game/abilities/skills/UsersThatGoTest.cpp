#include "engine/base/Log.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/config/tables/Bullets.h"
#include "game/config/tables/Skills.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

// While skills are acting, their user disappears: at any moment, and in every possible way.
class UsersThatGoTest : public BattleTest {
protected:
    UsersThatGoTest() {
        AddTemplate("Shot", R"({"parts": ["SerializeData", "LvTransform2D",
            ["FastPhysicsTrigger", {"size": [300, 300]}], "BaseBullet"], "data": [["BulletConfig", "Shot"]],
            "kids": [{"n": "HitCircleCenter", "parts": ["LvFollowTransform2D"]}]})");
        AddTemplate("Gun", R"({"parts": ["LvFollowTransform2D", "NormalBulletLauncher"], "kids": [
            {"parts": ["LvFollowTransform2D"], "kids": [{"parts": ["LvFollowTransform2D"]}]}]})");
        AddTemplate("Hero", R"({"layer": 8, "parts": ["SerializeData", "LvTransform2D", "LvRigidBody2D",
            "LvCircleCollider2D", "FastPhysicsItem", "BaseStateManager", "CharacterHealth",
            "BasePhysicsController", "BaseSkillController", "PropertyHolder"],
            "data": [["PropertyConfig", "Hero"]], "kids": [
            {"n": "BornPos", "at": [500, 0], "parts": ["LvFollowTransform2D"]},
            {"n": "HitCircleCenter", "parts": ["LvFollowTransform2D"]}]})");
        LoadRows<BulletConfig>({{{"BulletName", "Shot"},
                                 {"MoveSpeed", "5000;0;0;0"},
                                 {"OnDestroySkill", "hit"},
                                 {"LiveTime", "200"}}});
        LoadRows<LauncherConfig>({{{"ID", "gun"},
                                   {"LauncherPath", "^^Gun.prefab"},
                                   {"BulletPath", "^^Shot.prefab"},
                                   {"StartLength", "0;0;0"},
                                   {"DelayTime", "100;100"},
                                   {"RotateTime", "50;50"},
                                   {"RotateDegree", "10;10"}}});
        std::vector<Cells> skills, containers;
        std::string all;
        auto add = [&](const std::string& id, const std::string& kind, Cells cells) {
            cells.insert({{"Id", id}, {"ClassName", kind}, {"Damage", "60;1;1"}, {"WarningTime", "40"}});
            skills.push_back(cells);
            containers.push_back({{"Id", id}, {"Skill", id}});
            all += (all.empty() ? "" : ";") + id;
        };
        add("hit", "HitSkill", {{"CollisionType", "2"}, {"Radius", "3000"}, {"Effect", "dust"}});
        add("gun", "CreatePrefabSkill",
            {{"Launcher", "gun"}, {"ExtraSkill", "hit"}, {"ExtraSkillDelayTime", "100"}});
        add("line", "CreatePrefabSkill",
            {{"CreatePrefabName", "^^Shot.prefab"}, {"PrefabNum", "1"}, {"WarningEffectType", "3"}});
        add("ring", "CreatePrefabSkill",
            {{"CreatePrefabName", "^^Shot.prefab"}, {"PrefabNum", "2"}, {"BornPosType", "2"}});
        add("dash", "MoveSkill",
            {{"MoveType", "2"}, {"MaxLength", "3000"}, {"MoveSpeed", "9000"}, {"HitWidth", "900"}});
        add("hide", "InOutSkill",
            {{"InTime", "80"},
             {"OffTime", "80"},
             {"OutTime", "80"},
             {"WarningTime", "0"},
             {"OutUseSkill", "hit"}});
        LoadRows<SkillConfig>(skills);
        LoadRows<SkillConditionConfig>({});
        LoadRows<SkillContainerConfig>(containers);
        LoadRows<SkillHolderConfig>(
            {{{"Id", "all"}, {"SkillContainerName", all}}, {{"Id", "one"}, {"SkillContainerName", "hit"}}});
        LoadRows<PropertyConfig>({{{"ID", "Hero"},
                                   {"Strength", "9"},
                                   {"BaseSkillHolder", "all"},
                                   {"AutoUseSkillOnDead", "gun;line;ring"},
                                   {"CorpsePersistTime", "100"}}});
        hook = Log::AddHook([this](Log::Level level, const std::string& line) {
            if (level == Log::Level::Error) errors.push_back(line);
        });
    }
    ~UsersThatGoTest() override { Log::RemoveHook(hook); }

    int hook;
    std::vector<std::string> errors;
};

}  // namespace

TEST_F(UsersThatGoTest, LeaveNothingBehind) {
    const std::function<void(PropertyHolder&)> ways[] = {
        [](PropertyHolder& hero) { GameResourceManager::SyncDestroy(hero.Owner()); },
        [](PropertyHolder& hero) { GameResourceManager::SyncReturn(hero.Owner()); },
        [](PropertyHolder& hero) { hero.DestroyProperty(true, true); },
        [](PropertyHolder& hero) { hero.DestroyPropertyImmediately(true, true); },
        [](PropertyHolder& hero) { hero.skillController->ChangeSkillHolder("one"); },
    };
    for (auto& go : ways) {
        for (int ticks = 0; ticks < 20; ticks += 3) {
            SCOPED_TRACE(Text("{0} {1}", &go - ways, ticks));
            frames = 0;
            PropertyHolder* hero = Spawn("Hero");
            PlayFor(FP::Half);
            InTick([&] { hero->skillController->skillHolder->UseAll(hero->index); });
            Play(ticks);
            InTick([&] { go(*hero); });
            PlayFor(1);
            EXPECT_EQ(errors, std::vector<std::string>());
            errors.clear();
        }
    }
}
