#include "engine/base/Log.h"
#include "game/battle/buffs/BuffSkillContainer.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/FollowPlayerHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/entity/Shapes.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/battle/skills/TransformRowData.h"
#include "game/config/tables/BuffSkills.h"
#include "game/config/tables/SceneObjects.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Skills.h"
#include "tests/game/battle/BattleTest.h"

using namespace vobrk;

namespace {

// A hero among slimes of another camp.
class BattleBuffsTest : public BattleTest {
protected:
    BattleBuffsTest() {
        auto buff = [](std::string id, std::string kind, Cells cells) {
            cells.insert({{"Id", std::move(id)},
                          {"ClassName", std::move(kind)},
                          {"Duration", "-1"},
                          {"Interval", "1000"}});
            return cells;
        };
        LoadRows<BuffSkillConfig>({
            buff("aura", "HitBuffSkill", {{"CollisionType", "2"}, {"Radius", "2500"}, {"Damage", "100;1;1"}}),
            buff("poison", "HitSelfBuffSkill", {{"Damage", "500;1;1"}}),
            buff("mark", "PropertyBuffSkill", {{"BuffType", "5"}}),
            buff("double", "PropertyBuffSkill", {{"BuffType", "5;6"}}),
            buff("bang", "PropertyBuffSkill", {{"AddDamage", "1"}, {"ExtraBuffSkill", "mark"}}),
            buff("payoff", "CheckBuffTypeNumBuffSkill",
                 {{"CheckHolder", "1"},
                  {"NeedBuffTypeAndNum", "5;3;6;1"},
                  {"TriggerNewConfig", "bang"},
                  {"TriggerNewType", "1"},
                  {"TriggerNewPos", "0"}}),
            buff("chant", "UpdatePropertyBuffSkill",
                 {{"Interval", "0"},
                  {"AutoUseSkillParam", "500;1000"},
                  {"AutoUseSkillParam2", "1000;1"},
                  {"AutoUseSkill", "shout"}}),
            buff("betray", "BetrayalBuffSkill", {}),
            buff("host", "PropertyBuffSkill3", {{"AddSummonTime", "2000"}}),
            buff("cat", "TransformBuffSkill",
                 {{"TransformType", "0"}, {"TransformPath", "cat"}, {"Duration", "3000"}}),
            buff("dog", "TransformBuffSkill", {{"TransformType", "0"}, {"TransformPath", "cat"}}),
            buff("bear", "TransformBuffSkill", {{"TransformType", "1"}, {"TransformPath", "cat"}}),
            buff("ride", "PropertyBuffSkill", {{"EffectPrefab", "^^Mecha.prefab"}, {"Duration", "1000"}}),
            buff("token", "PropertyBuffSkill", {{"BuffType", "8"}}),
            buff("broken", "CheckBuffTypeNumBuffSkill",
                 {{"CheckHolder", "1"},
                  {"NeedBuffTypeAndNum", "8;1"},
                  {"TriggerNewConfig", "Nobody"},
                  {"TriggerNewType", "1"},
                  {"TriggerNewPos", "0"}}),
        });
        LoadRows<SkillConfig>({{{"Id", "shout"},
                                {"ClassName", "HitSkill"},
                                {"Damage", "0;1;1"},
                                {"CollisionType", "2"},
                                {"Radius", "2500"}}});
        LoadRows<BaseSettingConfig>({});
        LoadRows<PrefabInitConfig>({{{"ID", "cat"}, {"Value1", "Cat"}}});
        LoadRows<PropertyConfig>({{{"ID", "Hero"}, {"Strength", "9"}},
                                  {{"ID", "Slime"}, {"Strength", "9"}},
                                  {{"ID", "Cat"}, {"Strength", "9"}},
                                  {{"ID", "Mecha"}},
                                  {{"ID", "Ghost"}, {"Strength", "9"}, {"LiveTime", "1000"}}});
        for (auto [name, layer] :
             {std::pair("Hero", LayerName::Camp_1), std::pair("Slime", LayerName::Camp_2),
              std::pair("Ghost", LayerName::Camp_1)}) {
            AddTemplate(
                name,
                Text(R"({{"layer": {0}, "parts": ["SerializeData", "LvTransform2D", "LvCircleCollider2D",
                "FastPhysicsItem", "BaseStateManager", "CharacterHealth", "BaseSkillController", "PropertyHolder"],
                "data": [["PropertyConfig", "{1}"]],
                "kids": [{{"n": "HitCircleCenter", "parts": ["LvFollowTransform2D"]}}]}})",
                     static_cast<int>(layer), name));
        }
        AddTemplate("Mecha", R"({"layer": 8, "parts": ["SerializeData", "LvTransform2D", "BaseStateManager",
            "BaseSkillController", ["FollowPlayerHolder", {"armourType": 1}], "PropertyHolder"],
            "data": [["PropertyConfig", "Mecha"], ["DontShowShowOutEffect", ""]]})");
        hero = Spawn("Hero");
        slime = Spawn("Slime", {2, 0});
        far = Spawn("Slime", {4, 0});
        PlayFor(1);
        for (PropertyHolder* holder : {hero, slime}) {
            if (!holder->skillController->buffSkillContainer)
                holder->skillController->buffSkillContainer = std::make_unique<BuffSkillContainer>(*holder);
        }
    }
    int Add(PropertyHolder* to, const std::string& id) {
        int handle = -1;
        InTick([&] { handle = to->skillController->AddBuffSkill(id, hero->index, 0); });
        return handle;
    }
    void Remove(PropertyHolder* from, int handle) {
        InTick([&] { from->skillController->DeleteBuffSkill(handle); });
    }

    PropertyHolder *hero, *slime, *far;
};

}  // namespace

TEST_F(BattleBuffsTest, AuraHitsThoseNearbyAgainAndAgain) {
    const int aura = Add(hero, "aura");
    PlayFor(FP(5) / 2);
    EXPECT_EQ(slime->health->curHP(), 6);
    EXPECT_EQ(far->health->curHP(), 9);
    EXPECT_EQ(hero->health->curHP(), 9);
    Remove(hero, aura);
    PlayFor(2);
    EXPECT_EQ(slime->health->curHP(), 6);
}

TEST_F(BattleBuffsTest, PoisonHurtsItsBearerUntilItIsTakenAway) {
    const int poison = Add(slime, "poison");
    PlayFor(FP(17) / 10);
    EXPECT_EQ(slime->health->curHP(), 7);
    PlayFor(FP(1) / 2);
    Remove(slime, poison);  // another hit was already on its way
    PlayFor(2);
    EXPECT_EQ(slime->health->curHP(), 7);
}

// Skills that would have been used while the bearer was dead don't all come at once.
TEST_F(BattleBuffsTest, SkillsGoOnInTheirTimeAfterARevival) {
    Add(hero, "chant");
    PlayFor(2);
    EXPECT_EQ(slime->health->curHP(), 7);
    InTick([&] { hero->skillController->OnCharacterDead(); });
    PlayFor(5);
    InTick([&] { hero->skillController->OnCharacterReborn(); });
    PlayFor(FP(3) / 2);
    EXPECT_EQ(slime->health->curHP(), 5);
}

TEST_F(BattleBuffsTest, SummonsOfAHostStayLonger) {
    auto summon = [&] {
        PropertyHolder* ghost = nullptr;
        InTick([&] {
            SceneObject* made = GameResourceManager::LoadSyncAndSyncInstantiate("^^Ghost.prefab", {}, 0);
            InitCloneObjs(made, hero->holderCloneData);
            ghost = made->GetComponent<PropertyHolder>();
        });
        PlayFor(2);
        return ghost;
    };
    EXPECT_TRUE(summon()->isDead());
    Add(hero, "host");
    EXPECT_FALSE(summon()->isDead());
}

TEST_F(BattleBuffsTest, MarksArePaidOffOnce) {
    Add(hero, "payoff");
    for (int i = 0; i < 4; i++) Add(hero, "mark");
    EXPECT_EQ(hero->GetBuffSkillTypeNum(5), 4);
    Add(hero, "double");  // the oldest three, and the one of type 6
    EXPECT_EQ(hero->addDamage, 1);
    EXPECT_EQ(hero->GetBuffSkillTypeNum(6), 0);
    EXPECT_EQ(hero->GetBuffSkillTypeNum(5), 2);  // one is left, and the payoff adds one
}

TEST_F(BattleBuffsTest, AMechaIsTakenOffWhenItsTimeIsOver) {
    auto mecha = [] { return PropertyManager::Instance()->GetHolder("Mecha"); };
    for (int ride = 0; ride < 2; ride++) {
        Add(hero, "ride");
        PlayFor(FP::Half);
        ASSERT_TRUE(mecha());
        EXPECT_EQ(hero->armourData->armourHolder.Get(), mecha());
        PlayFor(1);
        EXPECT_FALSE(hero->armourData);
        EXPECT_FALSE(mecha());
    }
}

TEST_F(BattleBuffsTest, AWrongRowFailsEachTimeAndNotOnlyOnce) {
    int errors = 0;
    const int hook = Log::AddHook([&](Log::Level level, const std::string& line) {
        errors += level == Log::Level::Error && line.find("Nobody") != line.npos;
    });
    Add(hero, "broken");
    for (int i = 1; i <= 2; i++) {
        Add(hero, "token");
        EXPECT_EQ(errors, i);
    }
    Log::RemoveHook(hook);
}

TEST_F(BattleBuffsTest, BetrayersGoBackWhenItEnds) {
    const int first = Add(slime, "betray"), second = Add(slime, "betray");
    PlayFor(FP(1) / 10);
    EXPECT_EQ(slime->Owner()->layer, hero->Owner()->layer);
    EXPECT_EQ(slime->belongPlayerHolderIndex, hero->index);
    Remove(slime, second);
    Remove(slime, first);
    PlayFor(FP(1) / 10);
    EXPECT_EQ(slime->Owner()->layer, far->Owner()->layer);
    EXPECT_EQ(slime->belongPlayerHolderIndex, 0);
    EXPECT_FALSE(slime->betrayalStatus);
}

// Without this, nobody could end the room.
TEST_F(BattleBuffsTest, TheLastFoeGoesBackSoon) {
    Add(slime, "betray");
    PlayFor(2);
    EXPECT_EQ(slime->Owner()->layer, hero->Owner()->layer);
    const int foes = far->Owner()->layer;
    InTick([&] { far->DestroyProperty(false, false); });
    PlayFor(1);
    EXPECT_EQ(slime->Owner()->layer, foes);
}

TEST_F(BattleBuffsTest, ShapesTakeTheirSlotsFromEachOther) {
    auto shape = [&] { return slime->shapes->curTransformIndex(); };
    Add(slime, "cat");
    PlayFor(1);
    const int bear = Add(slime, "bear");
    EXPECT_EQ(shape(), 1);
    PlayFor(4);  // the cat's time stops
    Remove(slime, bear);
    EXPECT_EQ(shape(), 0);
    PlayFor(1);
    EXPECT_EQ(slime->curCalculatePropertyRow->ID, "Cat");
    const int dog = Add(slime, "dog");
    EXPECT_EQ(slime->GetBuffSkillNum("cat"), 0);
    PlayFor(2);
    EXPECT_EQ(shape(), 0);
    Add(slime, "bear");
    Remove(slime, dog);  // shapes above it end, too
    EXPECT_EQ(shape(), -1);
    EXPECT_EQ(slime->GetBuffSkillNum("bear"), 0);
    EXPECT_EQ(slime->curCalculatePropertyRow->ID, "Slime");
}
