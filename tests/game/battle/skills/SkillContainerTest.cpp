#include "game/battle/skills/SkillContainer.h"

#include "engine/base/InTick.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/config/tables/Skills.h"
#include "tests/game/config/TableRows.h"
#include "tests/game/lockstep/LocalLockstep.h"

using namespace vobrk;

namespace {

using Used = std::vector<std::string>;
Used used;
Used TakeUsed() { return std::exchange(used, {}); }

// Records when it is used, and whether its warning is shown.
class NoteSkill : public BaseSkill {
public:
    static inline int shownWarnings = 0;

    void UseSkill(int holderIndex) override {
        BaseSkill::UseSkill(holderIndex);
        used.push_back(skillRow->Id);
    }
    void SetWarningSprite(int) override {
        if (!std::exchange(isShown, true)) shownWarnings++;
    }
    void SetWarningSpriteDisactive(int holderIndex) override {
        BaseSkill::SetWarningSpriteDisactive(holderIndex);
        if (std::exchange(isShown, false)) shownWarnings--;
    }

private:
    bool isShown = false;
};
const Kinds<BaseSkill>::Of<NoteSkill> note;

constexpr int Nobody = 7;

Cells Skill(std::string id, Cells cells = {}) {
    cells.insert({{"Id", std::move(id)}, {"ClassName", "NoteSkill"}});
    return cells;
}

class SkillContainerTest : public LocalLockstep {
protected:
    SkillContainerTest() {
        LoadRows<SkillConfig>({Skill("a"), Skill("b"), Skill("c"), Skill("slow", {{"WarningTime", "300"}}),
                               Skill("charged", {{"WarningTime", "300"}})});
        LoadRows<SkillConditionConfig>(
            {{{"Id", "magazine"},
              {"ClassName", "BulletNumSkillCondition"},
              {"UseBulletPerFire", "2"},
              {"AccumlatorUseBullet", "2"},
              {"ClipCapacity", "6"},
              {"ReloadTime", "1000"}},
             {{"Id", "row"}, {"ClassName", "AttackIntervalComboSkillCondition"}, {"AttackInterval", "1000"}},
             {{"Id", "target"}, {"ClassName", "HaveTargetSkillCondition"}}});
        StartScene();
        Play(20);
        TakeUsed();
        NoteSkill::shownWarnings = 0;
    }

    SkillContainer& Make(Cells container) {
        container["Id"] = "button";
        LoadRows<SkillContainerConfig>({container});
        LoadRows<SkillHolderConfig>({{{"Id", "holder"}, {"SkillContainerName", "button"}}});
        holder = std::make_unique<SkillHolder>("holder");
        return *holder->skillContainerArray[0];
    }
    // A tick is 20 ms.
    void Wait(int milliseconds) { Play(milliseconds / 20); }

    std::unique_ptr<SkillHolder> holder;

    InTick inTick;  // the tests act for the simulation
};

}  // namespace

TEST_F(SkillContainerTest, SkillsInARowGoOnAsLongAsPressesComeInTime) {
    SkillContainer& button =
        Make({{"Skill", "a;b;c"}, {"NextSkillValidTime", "500;500"}, {"SkillConditionName", "row"}});
    // There is a quarter of a second between two skills, and a whole interval after the last one.
    for (int wait : {300, 300, 1100, 300}) {
        button.Use(Nobody);
        Wait(wait);
    }
    EXPECT_EQ(TakeUsed(), (Used{"a", "b", "c", "a"}));

    // The time for the next skill ends 0.75 s after the last one. From then on the whole interval counts.
    Wait(600);
    button.Use(Nobody);
    EXPECT_EQ(TakeUsed(), Used{});
    Wait(1000);
    button.Use(Nobody);
    EXPECT_EQ(TakeUsed(), Used{"a"});
}

TEST_F(SkillContainerTest, AMagazineIsReloadedWhenItIsEmpty) {
    SkillContainer& button = Make({{"Skill", "a"}, {"SkillConditionName", "magazine"}});
    BulletNumSkillCondition& magazine = *button.bulletNumSkillCondition;
    magazine.SetReloadTimeReducePercent(50);
    for (int i = 0; i < 5; i++) button.Use(Nobody);
    EXPECT_EQ(TakeUsed(), (Used{"a", "a", "a"}));
    EXPECT_TRUE(magazine.isReloading());
    Wait(520);
    EXPECT_EQ(magazine.curCilp, 6);

    button.Use(Nobody);
    magazine.Reload();
    button.SetPropertyHolder(nullptr);  // it is put away, which interrupts the reload
    Wait(1000);
    EXPECT_EQ(magazine.curCilp, 4);
}

TEST_F(SkillContainerTest, HoldingAButtonCharges) {
    SkillContainer& button = Make({{"Skill", "a"}, {"AccumlateSkill", "charged"}, {"AccumlateTime", "1000"}});
    struct {
        int hold;
        Used used;
    } cases[] = {{500, {"a"}}, {1020, {"charged"}}};
    for (auto& [hold, uses] : cases) {
        button.StartAccumlate(Nobody);
        button.StartAccumlate(Nobody);
        Wait(hold);
        EXPECT_EQ(NoteSkill::shownWarnings, hold > 700);  // the warning is shown for the last 0.3 s
        button.EndAccumlate(Nobody);
        EXPECT_EQ(TakeUsed(), uses);
        EXPECT_EQ(NoteSkill::shownWarnings, 0);
    }

    button.StartAccumlate(Nobody);
    Wait(1020);
    button.AutoEndAccumlate(Nobody);
    EXPECT_TRUE(button.isAccumlating());
    button.StopAccumlate(Nobody);
    EXPECT_EQ(TakeUsed(), Used{"charged"});
}

// Otherwise the user could never act again.
TEST_F(SkillContainerTest, TheWarningOfAChargeEndsEvenIfItsUseIsRefused) {
    SkillContainer& button = Make({{"Skill", "a"},
                                   {"AccumlateSkill", "charged"},
                                   {"AccumlateTime", "1000"},
                                   {"SkillConditionName", "magazine"}});
    for (int hold : {500, 1020}) {
        button.StartAccumlate(Nobody);
        Wait(hold);
        button.bulletNumSkillCondition->curCilp = 1;
        button.bulletNumSkillCondition->Reload();
        button.EndAccumlate(Nobody);
        Wait(980);  // when the warning would have come
        EXPECT_EQ(TakeUsed(), Used{});
        EXPECT_EQ(NoteSkill::shownWarnings, 0);
        Wait(100);
    }
}

TEST_F(SkillContainerTest, ASkillThatWarnsActsLaterAndOnce) {
    SkillContainer& button = Make({{"Skill", "slow"}});
    button.Use(Nobody);
    Wait(100);
    button.Use(Nobody);
    EXPECT_EQ(NoteSkill::shownWarnings, 1);
    Wait(500);
    EXPECT_EQ(TakeUsed(), Used{"slow"});

    button.Use(Nobody);
    button.Stop(Nobody);
    EXPECT_EQ(NoteSkill::shownWarnings, 0);
    button.Use(Nobody);
    holder.reset();
    Wait(500);
    EXPECT_EQ(TakeUsed(), Used{});
}
