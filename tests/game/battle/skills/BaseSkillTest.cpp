#include "game/battle/skills/BaseSkill.h"

#include <gmock/gmock.h>
#include "engine/base/InTick.h"

#include "game/config/tables/Skills.h"
#include "game/core/Conversions.h"
#include "tests/game/config/TableRows.h"
#include "tests/game/lockstep/LocalLockstep.h"

using namespace vobrk;

namespace {

std::vector<std::string> acted;

class PlainSkill : public BaseSkill {
    void UseSkill(int holderIndex) override {
        BaseSkill::UseSkill(holderIndex);
        acted.push_back(skillRow->Id);
    }
};
const Kinds<BaseSkill>::Of<PlainSkill> plain;

class BaseSkillTest : public LocalLockstep {
protected:
    BaseSkillTest() {
        LoadRows<SkillConfig>({
            {{"Id", "strike"},
             {"ClassName", "PlainSkill"},
             {"ExtraSkill", "echo"},
             {"ExtraSkillDelayTime", "200"}},
            {{"Id", "echo"}, {"ClassName", "PlainSkill"}, {"WarningTime", "100"}, {"ExtraSkill", "last"}},
            {{"Id", "last"}, {"ClassName", "PlainSkill"}},
            {{"Id", "unknown"}, {"ClassName", "PlainSkil"}},
            {{"Id", "hen"}, {"ClassName", "PlainSkill"}, {"ExtraSkill", "egg"}},
            {{"Id", "egg"}, {"ClassName", "PlainSkill"}, {"ExtraSkill", "hen"}},
        });
        StartScene();
        Play(20);
        acted.clear();
    }

    InTick inTick;  // the tests act for the simulation
};

}  // namespace

TEST_F(BaseSkillTest, BringsItsExtraSkillsWithTheirWarnings) {
    auto skill = BaseSkill::CreateSkill("strike");
    skill->UseSkillDirectly(0);
    EXPECT_THAT(acted, testing::ElementsAre("strike"));
    Play(12);
    EXPECT_THAT(acted, testing::ElementsAre("strike"));
    Play(6);
    EXPECT_THAT(acted, testing::ElementsAre("strike", "echo", "last"));
    EXPECT_GE(skill->GetSkillLastTime(), Utils::ToMilliFP(300));

    // The next use, a stop and the skill's end each drop what is pending.
    acted.clear();
    skill->UseSkillDirectly(0);
    Play(5);
    skill->UseSkillDirectly(0);
    Play(8);
    skill->Stop(0);
    skill->UseSkillDirectly(0);
    skill.reset();
    Play(30);
    EXPECT_THAT(acted, testing::ElementsAre("strike", "strike", "strike"));
}

TEST_F(BaseSkillTest, NamesTheRowThatIsWrong) {
    for (std::string id : {"unknown", "hen", "missing"}) {
        try {
            BaseSkill::CreateSkill(id);
            FAIL() << id;
        } catch (const std::exception& error) {
            EXPECT_THAT(error.what(), testing::ContainsRegex(id == "hen" ? "hen|egg" : id));
        }
    }
}
