/*
 * Checks the life of buffs on one dummy entity: delays, durations, stacking, clearing,
 * replacement, relics and faulty rows. The rows loaded by the fixture use SumBuff unless they name
 * another class, and SumBuff keeps a running total, so a test can read from one number which buffs
 * are active. Buffs are added and removed through the controller by handle, and Wait moves the
 * buffs and the lockstep forward together.
 */
#include "game/battle/buffs/BuffSkillContainer.h"

#include "engine/world/SerializeData.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/tables/BuffSkills.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Relics.h"
#include "tests/game/config/TableRows.h"
#include "tests/game/lockstep/LocalLockstep.h"

using namespace vobrk;

namespace {

// Adds up the values of all active buffs.
class SumBuff : public BaseBuffSkill {
public:
    // Shared by all buffs of this class and outliving a test, so the fixture sets it back to 0.
    static inline int sum = 0;
    void ChangeProperty() override { sum += row->AddDamage; }
    void DeleteProperty() override { sum -= row->AddDamage; }
};
// Registers the class so that a row can ask for it by ClassName. Nothing is registered for
// "NoBuff", which the faulty rows use.
const Kinds<BaseBuffSkill>::Of<SumBuff> sum;

// Ends itself while it is running.
class EndBuff : public UpdateBuffSkill {
public:
    static inline int updates = 0;
    void OnUpdate() override {
        updates++;
        // With AddDamage 3 the third update deletes the buff from inside its own OnUpdate, while
        // the container is still at work on it.
        if (row->AddDamage == updates) holder->skillController->DeleteBuffSkill(index);
    }
};
const Kinds<BaseBuffSkill>::Of<EndBuff> end;

Cells Buff(std::string id, Cells cells = {}) {
    // insert leaves keys that are already there alone, so the caller's cells win over these
    // defaults: "blue" keeps its AddDamage of 10.
    cells.insert({{"Id", std::move(id)}, {"ClassName", "SumBuff"}, {"Duration", "-1"}, {"AddDamage", "1"}});
    return cells;
}

class BuffSkillContainerTest : public LocalLockstep {
protected:
    BuffSkillContainerTest() {
        LoadRows<BuffSkillConfig>({
            Buff("plain"),
            Buff("short", {{"Duration", "1000"}, {"BuffType", "5"}}),
            Buff("longer", {{"RefreshBuffTypeDuration", "5"}}),
            Buff("late", {{"DelayTriggerTime", "1000"}, {"PreBuffType", "5"}}),
            Buff("stack", {{"BuffCanAddTotalNum", "2;4;plain"}}),
            Buff("pair", {{"ExtraBuffSkill", "plain"}}),
            Buff("clear", {{"ClearBuffSkill", "plain;short"}, {"ClearBuffSkillNum", "-1;1"}}),
            Buff("red"),
            Buff("blue", {{"AddDamage", "10"}}),
            Buff("three", {{"AddDamage", "3"}}),
            Buff("minus", {{"AddDamage", "-3"}}),
            Buff("end", {{"ClassName", "EndBuff"}, {"AddDamage", "3"}}),
            Buff("bad", {{"ClassName", "NoBuff"}}),
            Buff("late bad", {{"ClassName", "NoBuff"}, {"DelayTriggerTime", "20"}}),
        });
        LoadRows<PropertyConfig>({{{"ID", "dummy"}}});
        StartScene();
        Play(20);
        SumBuff::sum = EndBuff::updates = 0;
        SceneObject* object = World::Create("Dummy");
        object->AddComponent<SerializeData>();
        controller = object->AddComponent<BaseSkillController>();
        holder = object->AddComponent<PropertyHolder>();
        holder->index = 100;
        holder->propertyConfigRow = PropertyConfig::Instance->Get("dummy");
        // The holder was added after the controller, so this call comes once the holder exists and
        // has its row. The container, which is built on that holder, comes last.
        controller->ReSetHolder();
        controller->buffSkillContainer = std::make_unique<BuffSkillContainer>(*holder);
    }
    int Add(const std::string& id) { return controller->AddBuffSkill(id, 0, 0); }
    void Remove(int index) { controller->DeleteBuffSkill(index); }
    // A tick takes 20 ms.
    void Wait(int milliseconds) {
        // 600 ms make 30 rounds. A remainder below 20 ms is dropped.
        for (int i = 0; i < milliseconds / 20; i++) {
            // The buffs are updated by hand here; a bare Play only moves the lockstep on.
            controller->OnSyncedLateUpdate();
            Play(1);
        }
    }

    PropertyHolder* holder;
    BaseSkillController* controller;
};

}  // namespace

TEST_F(BuffSkillContainerTest, BuffsComeInTimeAndGo) {
    EXPECT_EQ(Add("late"), -1);  // needs type 5
    Add("short");
    // Now "short" supplies type 5. The handle is given out at once, though the buff adds its value
    // only after its delay of 1000 ms.
    int late = Add("late");
    Wait(600);
    // "longer" doesn't stay as a buff, hence -1. It restarts the 1000 ms of the type 5 buff at 600
    // ms; without it "short" would be gone by the next check.
    EXPECT_EQ(Add("longer"), -1);
    EXPECT_EQ(SumBuff::sum, 1);
    Wait(600);
    EXPECT_EQ(SumBuff::sum, 2);  // the short one lasts until 1.6 s
    Wait(600);
    EXPECT_EQ(SumBuff::sum, 1);
    Remove(late);  // still the same handle
    EXPECT_EQ(SumBuff::sum, 0);
    // The value is gone at once, but the entry is expected to have left the list only after
    // another tick.
    Wait(20);
    EXPECT_TRUE(controller->buffSkillContainer->buffSkillDataList.empty());
}

TEST_F(BuffSkillContainerTest, StacksAreLimitedAndClearedWithCompanions) {
    // The limit is 2 as long as the holder has no "plain", so the third one is refused.
    for (int expected : {1, 2, 2}) {
        Add("stack");
        EXPECT_EQ(holder->GetBuffSkillNum("stack"), expected);
    }
    // "pair" brings a "plain" with it, which raises the limit for "stack" to 4. Three more would
    // make 5, so the last is refused.
    int pair = Add("pair");
    for (int i = 0; i < 3; i++) Add("stack");
    EXPECT_EQ(holder->GetBuffSkillNum("stack"), 4);

    Add("plain");
    // Removing "pair" takes its own companion along, but not the "plain" that was added
    // separately.
    Remove(pair);
    EXPECT_EQ(holder->GetBuffSkillNum("plain"), 1);
    Add("short");
    Add("short");
    // -1 clears every "plain", while 1 clears just one of the two "short" buffs.
    Add("clear");
    EXPECT_EQ(holder->GetBuffSkillNum("plain"), 0);
    EXPECT_EQ(holder->GetBuffSkillNum("short"), 1);
}

TEST_F(BuffSkillContainerTest, ReplacedBuffsKeepTheirHandles) {
    int red = Add("red");
    holder->replaceBuffSkillDic["red"] = {"blue"};
    controller->RefreshBuffSkillReplace();
    EXPECT_EQ(SumBuff::sum, 10);
    holder->replaceBuffSkillDic["blue"] = {"red"};  // these two replace each other
    controller->RefreshBuffSkillReplace();
    // Following the circle must come to an end: the list stops at three entries instead of growing
    // forever.
    EXPECT_EQ(controller->buffSkillContainer->buffSkillDataList.size(), 3);
    // The handle from the first Add still stands for whatever replaced the buff, so this ends the
    // whole chain.
    Remove(red);
    EXPECT_EQ(SumBuff::sum, 0);
}

// The multipliers for one buff are added, and halves are rounded up.
TEST_F(BuffSkillContainerTest, RelicsMakeBuffsStronger) {
    LoadRows<RelicsConfig>({{{"RelicsID", "ring"}, {"BaseBuffSkill", "three"}},
                            {{"RelicsID", "horn"}, {"BaseBuffSkill", "three"}},
                            {{"RelicsID", "curse"}, {"BaseBuffSkill", "minus"}}});
    auto& buffs = *controller->buffSkillContainer;
    // The numbers are thousandths: ring and horn give 0.5 + 1 = 1.5, and 3 * 1.5 = 4.5 becomes 5.
    // "Buff|plain" adds a plain buff worth 1. The last three entries are unknown or malformed and
    // add nothing.
    buffs.UpdateRelics({"ring|500", "horn|1000", "Buff|plain", "none|1", "ring|x", "ring"});
    EXPECT_EQ(SumBuff::sum, 5 + 1);
    // A new list replaces the old one, so the 6 is gone. -3 * 1.5 = -4.5 is rounded up to -4, not
    // away from zero.
    buffs.UpdateRelics({"curse|1500"});
    EXPECT_EQ(SumBuff::sum, -4);
}

TEST_F(BuffSkillContainerTest, ABuffMayEndItself) {
    Add("end");
    Wait(200);
    // Ten rounds have passed, but none of them updated the buff after it ended itself.
    EXPECT_EQ(EndBuff::updates, 3);
}

TEST_F(BuffSkillContainerTest, AWrongRowStopsNoneOfTheOthers) {
    EXPECT_ANY_THROW(Add("bad"));
    // A delayed row is accepted when it is added. Its missing class shows only in the first update
    // after the 20 ms have passed.
    Add("late bad");
    Play(2);
    EXPECT_ANY_THROW(controller->buffSkillContainer->Update());
    Wait(40);  // it isn't tried again

    Add("red");
    holder->replaceBuffSkillDic["red"] = {"no such row"};
    // An unknown replacement row must not throw out of the refresh, and the rules set after it
    // must still be followed.
    controller->RefreshBuffSkillReplace();
    holder->replaceBuffSkillDic["red"] = {"blue"};
    Add("three");
    holder->replaceBuffSkillDic["three"] = {"red"};
    controller->RefreshBuffSkillReplace();
    Wait(40);
    // 10 is the value of one "blue".
    EXPECT_EQ(SumBuff::sum, 10);
}
