/*
 * Tests how recent skill uses complete combos and what a completed combo does to a weapon's
 * buttons. Make turns table rows into a weapon and returns its SkillHolder; the tests press
 * buttons through Use or StartAccumulate and let ticks pass with Wait. Each skill that takes
 * effect adds its id to one shared list, which TakeStruck hands over and empties, so an
 * expectation sees what has happened since the last call. The first test works on the record of
 * recent uses directly.
 */
#include "game/battle/skills/SkillHolder.h"

#include "engine/base/InTick.h"
#include "engine/world/Template.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/config/tables/Skills.h"
#include "game/config/tables/Weapons.h"
#include "tests/game/config/TableRows.h"
#include "tests/game/lockstep/LocalLockstep.h"

using namespace vobrk;

namespace {

using Struck = std::vector<std::string>;
Struck struck;
Struck TakeStruck() { return std::exchange(struck, {}); }

class StrikeSkill : public BaseSkill {
    void UseSkill(int holderIndex) override {
        BaseSkill::UseSkill(holderIndex);
        struck.push_back(skillRow->Id);
    }
};
// The skill rows name this class as text in ClassName, so it must be registered before a weapon is
// made.
const Kinds<BaseSkill>::Of<StrikeSkill> strike;

class SkillHolderTest : public LocalLockstep {
protected:
    SkillHolderTest() {
        std::vector<Cells> skills;
        for (std::string id : {"cut", "stab", "storm", "shield"}) {
            skills.push_back({{"Id", id}, {"ClassName", "StrikeSkill"}});
        }
        skills.push_back({{"Id", "slow"}, {"ClassName", "StrikeSkill"}, {"WarningTime", "400"}});
        LoadRows<SkillConfig>(skills);
        LoadRows<SkillConditionConfig>({});
        LoadRows<SkillContainerConfig>({{{"Id", "cut"}, {"Skill", "cut"}},
                                        {{"Id", "stab"}, {"Skill", "stab"}},
                                        {{"Id", "slow"}, {"Skill", "slow"}}});
        StartScene();
        Play(20);
        // The list is global and outlives a fixture, so each test has to begin with an empty one.
        TakeStruck();
    }

    // A weapon with these buttons and combos.
    SkillHolder& Make(std::string buttons, std::vector<Cells> combos) {
        std::string names;
        for (Cells& combo : combos) {
            // insert leaves alone what a test has already given, so these are defaults. Rows with
            // the ids combo and last give the names "combo;last".
            combo.insert({{"ID", "combo"}, {"ComboSkill", "storm"}, {"ComboSkillParam", "2;500;1000;200"}});
            names += (names.empty() ? "" : ";") + combo["ID"];
        }
        LoadRows<SkillComboConfig>(combos);
        LoadRows<SkillHolderConfig>(
            {{{"Id", "sword"}, {"SkillContainerName", buttons}, {"SkillComboName", names}}});
        LoadRows<WeaponConfig>({{{"WeaponName", "Sword"}, {"SkillHolder", "sword"}}});
        auto weapon = std::make_shared<Template>(
            "sword",
            R"({"parts": ["LvTransform2D", "SerializeData", "BaseWeapon"], "data": [["WeaponConfig", "Sword"]]})");
        return *World::Instantiate(weapon)->GetComponent<BaseWeapon>()->skillHolder;
    }
    // A tick takes 20 ms.
    void Wait(int milliseconds) { Play(milliseconds / 20); }

    InTick inTick;  // the tests act for the simulation
};

}  // namespace

// In sequence means directly one after the other, so a, c, b does not contain a, b. Otherwise gaps
// and order do not matter, and a single a even satisfies a, a. With seven later uses behind it, a
// is no longer found.
TEST_F(SkillHolderTest, RecentSkillsMakeCombos) {
    struct {
        Struck struck, combo;
        bool inSequence, fits;
    } cases[] = {
        {{"a", "b"}, {"a", "b"}, true, true},
        {{"a", "c", "b"}, {"a", "b"}, true, false},
        {{"a", "c", "b"}, {"b", "a"}, false, true},
        {{"a"}, {"a", "a"}, false, true},
        {{"a"}, {"a", "a"}, true, false},
        {{"a", "1", "2", "3", "4", "5", "6", "7"}, {"a"}, false, false},  // too long ago
    };
    for (auto& [uses, combo, inSequence, fits] : cases) {
        SkillComboCircularStack stack;
        for (auto& id : uses) stack.Push(id);
        EXPECT_EQ(stack.ContainsCombo(combo, inSequence, true), fits) << testing::PrintToString(uses);
        EXPECT_FALSE(stack.ContainsCombo(combo, inSequence, true));  // these skills are used up now
    }
}

TEST_F(SkillHolderTest, AComboTakesASecondButtonForSomeUses) {
    SkillHolder& holder =
        Make("cut", {{{"ComboNeedSkill", "cut;cut"}, {"NeedInSequence", "1"}, {"ComboType", "1"}}});
    holder.Use(0, 0);
    EXPECT_FALSE(holder.HasSkillContainer(1));
    holder.Use(0, 0);
    ASSERT_TRUE(holder.HasSkillContainer(1));
    holder.StartAccumulate(1, 0);  // not yet
    EXPECT_EQ(TakeStruck(), (Struck{"cut", "cut"}));
    Wait(220);
    // 11 ticks later the new button works. Its second use is the last one, and the button goes.
    holder.StartAccumulate(1, 0);
    Wait(520);
    holder.StartAccumulate(1, 0);
    EXPECT_EQ(TakeStruck(), (Struck{"storm", "storm"}));
    EXPECT_FALSE(holder.HasSkillContainer(1));

    // A combo ends by itself if nobody uses it.
    holder.Use(0, 0);
    // One cut is enough this time: the row sets no EraseRecord, so an earlier cut still counts.
    EXPECT_TRUE(holder.HasSkillContainer(1));
    Wait(1300);
    EXPECT_FALSE(holder.HasSkillContainer(1));
}

TEST_F(SkillHolderTest, AComboReplacesAButtonOrJoinsIt) {
    struct {
        std::string type;
        Struck struck;
    } cases[] = {{"0", {"stab", "storm", "cut"}},          // at once, before the skill that completes it
                 {"2", {"stab", "cut", "storm"}},          // instead of the first
                 {"4", {"stab", "cut", "cut", "storm"}}};  // together with the first skill
    for (auto& [type, uses] : cases) {
        SkillHolder& holder =
            Make("cut;stab", {{{"ComboNeedSkill", "stab;cut"}, {"EraseRecord", "1"}, {"ComboType", type}}});
        // Button 1 is stab and button 0 is cut, so these two presses complete stab;cut. With type
        // 0 the storm comes by itself; the other types need one more press of button 0.
        holder.StartAccumulate(1, 0);
        holder.StartAccumulate(0, 0);
        Wait(220);
        if (type != "0") holder.StartAccumulate(0, 0);
        EXPECT_EQ(TakeStruck(), uses) << type;
    }
}

// The attacks are stab, stab, thrust, sweep. The thrust completes the last combo while it is still being used
// itself.
TEST_F(SkillHolderTest, AComboLeadsOnToTheNext) {
    LoadRows<SkillConditionConfig>(
        {{{"Id", "rest"}, {"ClassName", "AttackIntervalSkillCondition"}, {"AttackInterval", "500"}}});
    LoadRows<SkillContainerConfig>({{{"Id", "stab"}, {"Skill", "stab"}, {"SkillConditionName", "rest"}}});
    auto combo = [](std::string id, std::string after, std::string skill) -> Cells {
        return {{"ID", id},
                {"ComboNeedSkill", after},
                {"ComboSkill", skill},
                {"ComboType", "2"},
                {"NeedInSequence", "1"},
                {"EraseRecord", "1"},
                {"CanBeCovered", "1"},
                {"ComboSkillParam", "1;500;1000;500"}};
    };
    // cut is the skill of the first combo and the need of the second, so a skill that a combo
    // brings must be recorded as a recent use, too.
    SkillHolder& holder = Make("stab", {combo("combo", "stab;stab", "cut"), combo("last", "cut", "storm")});
    // 130 ticks of 20 ms are 2600 ms. The button is tried in each of them, yet only six strikes
    // come of it.
    for (int tick = 0; tick < 130; tick++) {  // the button is held
        holder.Use(0, 0);
        Wait(20);
    }
    EXPECT_EQ(TakeStruck(), (Struck{"stab", "stab", "cut", "storm", "stab", "stab"}));
}

TEST_F(SkillHolderTest, AlsoStopsSkillsThatAComboHasReplaced) {
    SkillHolder& holder = Make("slow;stab", {{{"ComboNeedSkill", "stab"}, {"ComboType", "2"}}});
    // The slow skill is still within its warning of 400 ms when stab completes the combo that
    // takes over button 0. If Stop(0) reached only the new skill, slow would strike during the 600
    // ms below.
    holder.Use(0, 0);
    holder.Use(0, 1);
    holder.Stop(0);
    Wait(600);
    EXPECT_EQ(TakeStruck(), (Struck{"stab"}));
}
