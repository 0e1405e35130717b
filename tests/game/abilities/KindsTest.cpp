#include "game/abilities/bullets/BaseBullet.h"
#include "game/abilities/launchers/BaseLauncher.h"
#include "game/battle/buffs/BaseBuffSkill.h"
#include "game/battle/control/BaseAIController.h"
#include "game/battle/damage/Health.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/tables/BuffSkills.h"
#include "game/config/tables/Bullets.h"
#include "game/config/tables/SceneObjects.h"
#include "game/config/tables/Skills.h"
#include "tests/game/GameTables.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

// Uses every kind of skill, buff, bullet and launcher near a foe: first with a good row, then with rows that
// are wrong in one cell. If a wrong row makes something fail, the error must name the row's key.
class KindsTest : public OnlyGameTables, public BattleTest {
protected:
    KindsTest() {
        hook = Log::AddHook([this](Log::Level level, const std::string& line) {
            if (level == Log::Level::Error) errors.push_back(line);
        });
        LoadRows<PropertyConfig>(
            {{{"ID", "Hero"}, {"Strength", "1000"}}, {{"ID", "Foe"}, {"Strength", "1000"}}});
        LoadRows<PrefabInitConfig>({{{"ID", "shape"}, {"Value1", "Foe"}}});
        LoadRows<BuffSkillConfig>(
            {{{"Id", "mark"}, {"ClassName", "PropertyBuffSkill"}, {"Duration", "100"}}});
        LoadRows<BulletConfig>({Bullet("bullet")});
        LoadRows<LauncherConfig>({Launcher("launcher", "NormalBulletLauncher")});
        LoadRows<SkillConfig>({Skill("extra", "AddBuffSkill")});
        for (auto [name, layer] : {std::pair("Hero", 8), {"Foe", 10}}) {
            AddTemplate(name, Text(R"({{"layer": {0}, "parts": ["SerializeData", "LvTransform2D",
                "LvCircleCollider2D", ["LvRigidBody2D", {{"freezeZAxis": true}}], "FastPhysicsItem",
                "BaseStateManager", "CharacterHealth", "BasePhysicsController", "BaseSkillController",
                "EquipmentManager", "BaseAIController", "PropertyHolder"], "data": [["PropertyConfig", "{1}"]],
                "kids": [{{"n": "HitCircleCenter", "parts": ["LvFollowTransform2D"]}}]}})",
                                   layer, name));
        }
        for (const std::string& kind : KindsOf<BaseBullet>()) AddBullet(kind, kind, "bullet");
        for (const auto& kind : KindsOf<BaseLauncher>()) {
            AddTemplate(kind, Text(R"({{"parts": ["LvFollowTransform2D", "{0}"], "kids": [
                {{"n": "Group", "parts": ["LvFollowTransform2D"], "kids": [
                {{"n": "Muzzle", "parts": ["LvFollowTransform2D"]}}]}}]}})",
                                   kind));
        }
    }
    ~KindsTest() override { Log::RemoveHook(hook); }

    template <class T>
    static std::vector<std::string> KindsOf() {
        std::vector<std::string> names;
        for (auto& kind : Kinds<Component>::All()) {
            if (dynamic_cast<T*>(kind.make().get())) names.emplace_back(kind.name);
        }
        return names;
    }
    static void AddBullet(const std::string& name, const std::string& kind, const std::string& row) {
        AddTemplate(name, Text(R"({{"parts": ["SerializeData", "LvTransform2D",
            ["FastPhysicsTrigger", {{"size": [2000, 2000]}}], "{0}"], "data": [["BulletConfig", "{1}"]],
            "kids": [{{"n": "childBullet", "parts": ["LvTransform2D", "FastPhysicsTrigger"]}}]}})",
                               kind, row));
    }

    static Cells Skill(const std::string& id, const std::string& kind) {
        return {{"Id", id},
                {"ClassName", kind},
                {"Damage", "100;5;5"},
                {"DamageType", "1"},
                {"CollisionType", "2"},
                {"Radius", "2000"},
                {"AttackSize", "2000;2000"},
                {"CreatePrefabName", "^^BaseBullet.prefab"},
                {"PrefabNum", "1"},
                {"BuffSkillName", "mark"},
                {"AddBuffSkillToHit", "mark"},
                {"AddBuffSkillToHitProbability", "1000"},
                {"MoveSpeed", "8000"},
                {"MaxLength", "3000"},
                {"InTime", "100"},
                {"OffTime", "100"},
                {"OutTime", "100"},
                {"TransformPath", "shape"}};
    }
    static Cells Buff(const std::string& id, const std::string& kind) {
        return {{"Id", id},           {"ClassName", kind},          {"Duration", "500"},
                {"Interval", "100"},  {"Damage", "0;5;5"},          {"CollisionType", "2"},
                {"Radius", "2000"},   {"AddSpeed", "100"},          {"AddDamage", "5"},
                {"BuffType", "1"},    {"ReducedFOVParam", ""},      {"TransformPath", "shape"},
                {"CheckHolder", "1"}, {"NeedBuffTypeAndNum", "1;1"}};
    }
    static Cells Bullet(const std::string& id) {
        return {{"BulletName", id},
                {"MoveSpeed", "5000;0;0;0"},
                {"LiveTime", "500"},
                {"MoveChangeDeltaTime", "100"},
                {"MoveParam", "3;20000;20000;7200;4000"},
                {"MoveSpeedChange", "4000;0;0;0"},
                {"SpreadDegreeChange", "0"},
                {"Skill", "extra"},
                {"UseSkillDelayTime", "0"},
                {"UseSkillDeltaTime", "100"},
                {"OnDestroySkill", "extra"}};
    }
    static Cells Launcher(const std::string& id, const std::string& kind) {
        return {{"ID", id},
                {"LauncherPath", "^^" + kind + ".prefab"},
                {"BulletPath", "^^BaseBullet.prefab"},
                {"StartLength", "1000;2000"},
                {"DelayTime", "100"},
                {"DeltaLength", "1000"},
                {"DeltaTime", "100"},
                {"CreateNum", "3"},
                {"RotateTime", "100"},
                {"RotateDegree", "100"},
                {"Radius", "5000"},
                {"AttackNum", "2"}};
    }

    // Returns the good row, and copies of it with each cell wrong in each possible way.
    template <class Table>
    static std::vector<Cells> Spoil(const Cells& good) {
        std::vector<Cells> rows{good};
        const TableClass table = TableClass::Of<Table>();
        const std::string_view key = table.columns[0].name;
        for (const Column& column : table.columns) {
            if (column.name == key) continue;
            const bool isText = column.type == Column::Type::Text || column.type == Column::Type::Texts;
            if (column.type == Column::Type::Bool || column.type == Column::Type::Byte) continue;
            for (std::string value : {"", isText ? "nobody" : "-1", "-1;-1;-1;-1;-1;-1;-1"}) {
                if (value.size() > 2 && column.type != Column::Type::Ints && !isText) continue;
                Cells bad = good;
                if (bad[column.name] == value) continue;
                bad[column.name] = value;
                bad[key] += Text(".{0}={1}", column.name, value);
                rows.push_back(bad);
            }
        }
        return rows;
    }

    // `use` is done by the hero. Anything that it throws counts as a logged error. Returns how much health
    // the foe loses.
    int Try(const std::string& id, bool isGood, const std::function<void()>& use) {
        frames = 0;
        hero = Spawn("Hero");
        foe = Spawn("Foe", {1, 0});
        InTick([&] { hero->baseBehaviourTree->targetIndex = foe->index; });
        PlayFor(FP::Half);  // until they have appeared
        errors.clear();
        InTick([&] { Contained("use", use); });
        PlayFor(1);
        const int hurt = 1000 - foe->health->curHP();
        for (const std::string& error : errors) {
            EXPECT_TRUE(!isGood && error.find(id) != error.npos) << id << ": " << error;
        }
        const bool mustFail = id.ends_with("ClassName=nobody") || id == "missing";
        EXPECT_TRUE(!mustFail || !errors.empty()) << id;
        for (PropertyHolder* holder : {hero, foe}) {
            InTick([&] { GameResourceManager::SyncDestroy(holder->Owner()); });
        }
        return hurt;
    }
    void UseSkill(const std::string& id) {
        skill = BaseSkill::CreateSkill(id);
        skill->InitUserSkillObj(hero);
        skill->SetPropertyHolder(hero);
        skill->UseSkillDirectly(hero->index);
    }

    int hook;
    std::vector<std::string> errors;
    PropertyHolder *hero, *foe;
    std::unique_ptr<BaseSkill> skill;
};

TEST_F(KindsTest, Skills) {
    for (auto& kind : Kinds<BaseSkill>::All()) {
        std::vector<Cells> rows = Spoil<SkillConfig>(Skill(std::string(kind.name), std::string(kind.name)));
        rows.push_back(Skill("extra", "AddBuffSkill"));
        LoadRows<SkillConfig>(rows);
        for (Cells& row : rows) Try(row["Id"], &row == &rows[0], [&] { UseSkill(row["Id"]); });
        skill = nullptr;
    }
}

TEST_F(KindsTest, Buffs) {
    for (auto& kind : Kinds<BaseBuffSkill>::All()) {
        std::vector<Cells> rows =
            Spoil<BuffSkillConfig>(Buff(std::string(kind.name), std::string(kind.name)));
        LoadRows<BuffSkillConfig>(rows);
        for (Cells& row : rows) {
            Try(row["Id"], &row == &rows[0],
                [&] { hero->skillController->AddBuffSkill(row["Id"], hero->index, foe->index); });
        }
    }
}

TEST_F(KindsTest, BuffsThatBringThemselves) {
    Cells ring = Buff("ring", "PropertyBuffSkill");
    ring["ExtraBuffSkill"] = "ring";
    LoadRows<BuffSkillConfig>({ring});
    Try("ring", false, [&] {
        const int damage = hero->GetDamageInternal(0, {}, {}, nullptr);
        EXPECT_ANY_THROW(hero->skillController->AddBuffSkill("ring", hero->index, 0));
        EXPECT_EQ(hero->GetDamageInternal(0, {}, {}, nullptr), damage);
    });
}

TEST_F(KindsTest, Launchers) {
    for (const std::string& kind : KindsOf<BaseLauncher>()) {
        const std::vector<Cells> rows = Spoil<LauncherConfig>(Launcher(kind, kind));
        LoadRows<LauncherConfig>(rows);
        std::vector<Cells> skills{Skill("extra", "AddBuffSkill")};
        for (Cells row : rows) {
            skills.push_back(Skill(row["ID"], "CreatePrefabSkill"));
            skills.back()["Launcher"] = row["ID"];
        }
        LoadRows<SkillConfig>(skills);
        for (Cells row : rows) {
            const bool isGood = row["ID"] == kind;
            const int hurt = Try(row["ID"], isGood, [&] { UseSkill(row["ID"]); });
            EXPECT_TRUE(!isGood || hurt > 0) << kind;
        }
        skill = nullptr;
    }
}

TEST_F(KindsTest, Bullets) {
    for (const std::string& kind : KindsOf<BaseBullet>()) {
        Cells good = Bullet("flies");
        if (kind == "ChainBullet") good["MoveParam"] = "7;2;5000;6000";
        std::vector<Cells> rows = Spoil<BulletConfig>(good);
        LoadRows<BulletConfig>(rows);
        rows.push_back(Bullet("missing"));
        for (Cells row : rows) {
            const std::string id = row["BulletName"];
            AddBullet(kind + id, kind, id);
            Cells shot = Skill(id, "CreatePrefabSkill");
            shot["CreatePrefabName"] = "^^" + kind + id + ".prefab";
            LoadRows<SkillConfig>({shot, Skill("extra", "AddBuffSkill")});
            const int hurt = Try(id, id == "flies", [&] { UseSkill(id); });
            EXPECT_TRUE(id != "flies" || hurt > 0 || kind == "BaseBulletMatrix") << kind;
            skill = nullptr;
        }
    }
}

}  // namespace
