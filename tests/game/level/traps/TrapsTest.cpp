#include <gmock/gmock.h>

#include "engine/base/Kinds.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/config/tables/SceneObjects.h"
#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Skills.h"
#include "game/level/traps/DamageArea.h"
#include "game/level/traps/MoveTrap1.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

std::vector<std::string> uses;  // each is "SKILL SECONDS"
FP start;

struct NoteSkill : BaseSkill {
    void UseSkill(int) override {
        uses.push_back(Text("{0} {1}", skillRow->Id, (LockvaneManager::Time() - start).ToFixed(1)));
    }
};
const Kinds<BaseSkill>::Of<NoteSkill> noteSkill;

struct TrapsTest : BattleTest {
    TrapsTest() {
        std::vector<Cells> skills, containers, holders;
        for (std::string id : {"fire", "spike", "blast"}) {
            skills.push_back({{"Id", id}, {"ClassName", "NoteSkill"}, {"Damage", "400;1;1"}});
            containers.push_back({{"Id", id}, {"Skill", id}});
            holders.push_back({{"Id", id}, {"SkillContainerName", id}});
        }
        LoadRows<SkillConfig>(skills);
        LoadRows<SkillContainerConfig>(containers);
        LoadRows<SkillConditionConfig>({});
        LoadRows<SkillHolderConfig>(holders);
        LoadRows<StaticSceneObjConfig>(
            {{{"ID", "Barrel"}, {"MaxHp", "5"}, {"LiveTime", "-1"}},
             {{"ID", "Candle"}, {"MaxHp", "5"}, {"LiveTime", "1000"}, {"DestroyLastTime", "500"}}});
        LoadRows<TrapConfig>(
            {{{"ID", "Fire"}, {"SkillHolder", "fire"}, {"IndexUsePerMillisec", "0;1000;0"}},
             {{"ID", "Spikes"},
              {"KeepSkillHolder", "spike"},
              {"KeepSkillHolderUseParam", "500;300;200;100;400;0;700"}},
             {{"ID", "Barrel"}, {"StaticSceneObj", "Barrel"}, {"SkillHolderOnDestroy", "blast"}},
             {{"ID", "Candle"}, {"StaticSceneObj", "Candle"}, {"SkillHolderOnDestroy", "blast"}},
             {{"ID", "Saw"}}});
        LoadRows<PropertyConfig>({{{"ID", "Slime"}, {"Strength", "100"}}});
        for (auto [name, layer] : {std::pair("Slime", 10), std::pair("Hunter", 8)}) {
            AddTemplate(
                name,
                Text(R"({{"layer": {0}, "parts": ["SerializeData", "LvTransform2D", "LvCircleCollider2D",
                "FastPhysicsItem", "BaseStateManager", "CharacterHealth", "PropertyHolder"],
                "data": [["PropertyConfig", "Slime"]]}})",
                     layer));
        }
        uses.clear();
    }

    SceneObject* Make(const std::string& text, LvVector2 place = {}, const BaseCloneData* data = nullptr) {
        const std::string name = Text("Made{0}", ++count);
        AddTemplate(name, text);
        SceneObject* made = nullptr;
        InTick([&] {
            start = LockvaneManager::Time();
            made = GameResourceManager::LoadSyncAndSyncInstantiate("^^" + name + ".prefab", place, 0);
            if (data) InitCloneObjs(made, *data);
        });
        return made;
    }
    SceneObject* MakeTrap(const std::string& row, const std::string& data = "") {
        return Make(Text(R"({{"layer": 26, "parts": ["SerializeData", "LvTransform2D", "LvCircleCollider2D",
            "FastPhysicsItem", "WallHealth", "BaseTrap"], "data": [["TrapConfig", "{0}"]{1}]}})",
                         row, data));
    }

    int count = 0;
};

TEST_F(TrapsTest, UseTheirSkillsAtFixedTimesOrWhileTheyAreOut) {
    auto* fire = MakeTrap("Fire", R"(, ["DelayTime", "500"])")->GetComponent<BaseTrap>();
    PlayFor(3);
    EXPECT_THAT(uses, ElementsAre("fire 0.5", "fire 1.5", "fire 2.5"));

    InTick([&] { fire->Destroy(); });
    uses.clear();
    auto* spikes = MakeTrap("Spikes")->GetComponent<BaseTrap>();
    std::string states;
    spikes->onKeepSkillHolderStateChangeAction = [&](int, BaseTrap::KeepSkillHolderState state) {
        states += Text("{0} ", static_cast<int>(state));
    };
    PlayFor(2);
    EXPECT_EQ(states, "1 2 3 4 1 2 3 ");
    EXPECT_THAT(uses, ElementsAre("spike 0.8", "spike 0.9", "spike 1.8", "spike 1.9"));
}

TEST_F(TrapsTest, ABrokenTrapStrikesOnceMoreAndThenDisappears) {
    Ref<BaseTrap> barrel = MakeTrap("Barrel")->GetComponent<BaseTrap>();
    PlayFor(1);
    DamageParam hit;
    hit.damageMin = hit.damageMax = 10;
    InTick([&] { barrel->wallHealth->Damage(hit); });
    PlayFor(1);
    EXPECT_EQ(uses.size(), 1u);
    EXPECT_TRUE(barrel->isDestroy);
    InTick([&] { barrel->Destroy(); });
    PlayFor(2);
    EXPECT_TRUE(barrel);
    PlayFor(1);
    EXPECT_FALSE(barrel);
}

TEST_F(TrapsTest, CantBeBrokenAfterTheirTimeIsUp) {
    auto* candle = MakeTrap("Candle")->GetComponent<BaseTrap>();
    PlayFor(FP(1) + FP::EN1);
    EXPECT_FALSE(candle->isDestroy);  // its time is up
    DamageParam hit;
    hit.damageMin = hit.damageMax = 10;
    InTick([&] { candle->wallHealth->Damage(hit); });
    PlayFor(FP::Half);
    EXPECT_TRUE(candle->isDestroy);
    EXPECT_THAT(uses, ElementsAre());
}

TEST_F(TrapsTest, AMovingTrapFollowsItsPoints) {
    auto make = [this](const std::string& isLoop) {
        return Make(
                   Text(
                       R"({{"layer": 26, "parts": ["SerializeData", ["LvTransform2D", {{"isStatic": false}}], "MoveTrap1"],
            "data": [["TrapConfig", "Saw"], ["IsLoop", "{0}"]], "kids": [
            {{"n": "MovePos1", "at": [2000, 0], "parts": ["SerializeData", "LvFollowTransform2D"],
              "data": [["MoveNeedTime", "1000"], ["WaitTime", "1000"]]}},
            {{"n": "MovePos2", "at": [2000, 2000], "parts": ["SerializeData", "LvFollowTransform2D"],
              "data": [["MoveNeedTime", "500"]]}}]}})",
                       isLoop))
            ->GetComponent<LvTransform2D>();
    };
    LvTransform2D* saw = make("0");
    PlayFor(FP::Half);
    EXPECT_NEAR(saw->position().x.AsFloat(), 1, 0.15f);
    PlayFor(1);
    EXPECT_EQ(saw->position(), LvVector2(2, 0));  // it waits here
    PlayFor(2);
    EXPECT_EQ(saw->position(), LvVector2(2, 2));
    LvTransform2D* looping = make("1");
    PlayFor(FP(3));
    EXPECT_NEAR(looping->position().y.AsFloat(), 1, 0.3f);  // on its way back
}

TEST_F(TrapsTest, AnAreaStrikesEverybodyOutsideOfTheSafePlace) {
    std::vector<PropertyHolder*> slimes{Spawn("Slime", {0, 0}), Spawn("Slime", {3, 0}),
                                        Spawn("Slime", {-3, 0}), Spawn("Slime", {9, 0})};
    CreatePrefabCloneData data;
    data.holder = Spawn("Hunter", {20, 0});
    data.attackLayerMask = data.holder;
    data.damage = std::make_shared<BaseDamage>();
    data.damage->damageParam.target = 4;  // anything
    data.damage->damageParam.damageMin = data.damage->damageParam.damageMax = 10;
    SceneObject* area = Make(R"({"parts": ["LvTransform2D", ["DamageArea", {"damageArea": {"o": "Shape"},
        "warningTime": 500, "intervalWarningTime": 500, "duration": 1000, "intervalTime": 1000}]], "kids": [
        {"n": "Shape", "parts": ["LvFollowTransform2D", ["DamageAreaArea", {"size": [5000, 0]}]]},
        {"n": "SafeAreaGroup1", "kids": [{"n": "A", "at": [3000, 0],
            "parts": ["LvFollowTransform2D", ["DamageAreaArea", {"areaType": 1, "size": [2000, 2000]}]]}]},
        {"n": "SafeAreaGroup2", "kids": [{"n": "A", "at": [-3000, 0],
            "parts": ["LvFollowTransform2D", ["DamageAreaArea", {"size": [1000, 0]}]]}]}]})",
                             {}, &data);
    Ref<DamageArea> part = area->GetComponent<DamageArea>();
    std::string heard;
    part->onWarning = [&](int group) { heard += Text("warn{0} ", group); };
    part->onDamage = [&](int group) { heard += Text("hit{0} ", group); };
    part->onDestroy = [&] { heard += "end"; };
    auto health = [&] {
        std::vector<int> points;
        for (auto* slime : slimes) points.push_back(slime->GetComponent<CharacterHealth>()->curHP());
        return points;
    };
    PlayFor(FP(1));
    EXPECT_THAT(health(), ElementsAre(90, 90, 100, 100));
    PlayFor(FP(1));
    EXPECT_THAT(health(), ElementsAre(80, 90, 90, 100));
    PlayFor(FP(1));
    EXPECT_EQ(std::exchange(heard, ""), "hit1 warn0 hit0 end");
    EXPECT_FALSE(area->IsActive());

    InTick([&] {  // the same object again, from its pool
        SceneObject* again =
            GameResourceManager::LoadSyncAndSyncInstantiate(Text("^^Made{0}.prefab", count), {}, 0);
        EXPECT_EQ(again, area);
        InitCloneObjs(again, data);
        data.holder->DestroyPropertyImmediately(true, false);  // it strikes even without its maker
    });
    PlayFor(FP(3));
    EXPECT_EQ(heard, "warn1 hit1 warn0 hit0 end");
    EXPECT_THAT(health(), ElementsAre(60, 80, 80, 100));
}

}  // namespace
