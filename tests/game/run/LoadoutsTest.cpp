#include <gmock/gmock.h>

#include "game/config/tables/Pets.h"
#include "game/config/tables/Settings.h"
#include "game/run/loadouts/PetUtil.h"
#include "game/run/loadouts/TalentUtil.h"
#include "tests/game/config/TableRows.h"

using namespace vobrk;
using testing::ElementsAre;
using LevelUp = TalentUtil::LevelUp;

namespace {

struct LoadoutsTest : testing::Test {
    static void SetUpTestSuite() {
        LoadRows<TalentConfig>({
            {{"ID", "1"}, {"Level", "3"}, {"PropertyAddition", "A;B;C"}, {"Name_TxLocalize", "One"}},
            {{"ID", "2"}, {"Level", "3"}, {"Name_TxLocalize", "Two"}},
            {{"ID", "3"}, {"Level", "3"}, {"Name_TxLocalize", "Three"}},
            {{"ID", "4"},
             {"Level", "1"},
             {"NeedTalent", "1;2;3"},
             {"NeedTalentLevel", "1;1;2"},
             {"OrLength", "2"}},
            {{"ID", "5"}, {"Level", "1"}, {"NeedTalent", "1"}, {"NeedTalentLevel", "2"}},
            {{"ID", "6"}, {"Level", "1"}, {"ConflictTalent", "1;2"}},
            {{"ID", "7"}, {"Level", "1"}, {"LevelLimit", "4"}},
        });
        LoadRows<TalentPageConfig>({{{"ID", "1"}}, {{"ID", "2"}, {"Type", "1"}}});
        LoadRows<PropertyAdditionConfig>(
            {{{"ID", "A"}}, {{"ID", "B"}}, {{"ID", "C"}}, {{"ID", "Pet"}, {"AttackAdd", "7"}}});
        LoadRows<PetAdditionConfig>({{{"ID", "Fox2"}, {"PropertyAddition", "Pet"}}});
    }

    // With these talents on the one page, as pairs of id and level, and this many points.
    static MyRoleData Role(std::vector<std::pair<int, int>> learned, int talentLevel = 10, int pageId = 1) {
        MyRoleData role;
        (pageId == 1 ? role.talentLevel : role.normalTalentLevel) = talentLevel;
        TalentPageData page;
        page.id = pageId;
        page.isWear = true;
        role.myTalentPageDataList = {std::make_shared<MyTalentPageData>(page)};
        for (auto [id, level] : learned) {
            for (int i = 0; i < level; i++) TalentUtil::AddTalent(role, 0, *Talent(id));
        }
        return role;
    }
    static const TalentConfig::Row* Talent(int id) { return TalentConfig::Instance->Get(id); }
};

TEST_F(LoadoutsTest, TheFirstRuleThatFailsSaysWhyATalentCantBeLearned) {
    struct Case {
        int talent;
        MyRoleData role;
        LevelUp answer;
        std::string reason;
    };
    MyRoleData locked = Role({}, 0);
    locked.roleLevel = -1;
    const Case cases[] = {
        {7, locked, LevelUp::RoleIsLocked, "角色未解锁"},
        {7, Role({{1, 3}}, 3), LevelUp::NoPointsLeft, "天赋点数不足"},
        {7, Role({{1, 3}}), LevelUp::TooFewPointsSpent, "前置天赋数量不足"},
        {7, Role({{1, 3}, {2, 1}}), LevelUp::Can, ""},
        {1, Role({}, 1, 2), LevelUp::Can, ""},  // it uses the points for its own type of page
        {1, Role({{1, 1}}, 1, 2), LevelUp::NoPointsLeft, "天赋点数不足"},
        {6, Role({{2, 1}, {1, 1}}), LevelUp::Conflicts, "与已学天赋冲突\n与已学天赋冲突"},
        {4, Role({{1, 1}}), LevelUp::NeedsOthers, "需要级天赋\n需要级天赋\n或者\n需要级天赋"},
        {4, Role({{3, 2}}), LevelUp::Can, ""},
        {4, Role({{1, 1}, {2, 1}, {4, 1}}), LevelUp::IsFull, "升满"},
        {4, Role({{4, 1}}), LevelUp::NeedsOthers, "需要级天赋\n需要级天赋\n或者\n需要级天赋"},
    };
    for (const Case& c : cases) {
        std::string reason;
        EXPECT_EQ(TalentUtil::CanLevelUpTalent(*Talent(c.talent), c.role, 0, reason), c.answer) << c.reason;
        EXPECT_EQ(reason, c.reason);
    }
}

TEST_F(LoadoutsTest, ATalentStaysWhileALaterOneDependsOnIt) {
    struct Case {
        std::vector<std::pair<int, int>> learned;
        bool canReduce;
    };
    const Case cases[] = {
        {{}, false},
        {{{1, 1}}, true},
        {{{1, 2}, {5, 1}}, false},
        {{{1, 3}, {5, 1}}, true},
        {{{1, 1}, {2, 1}, {4, 1}}, false},
        {{{1, 1}, {2, 1}, {3, 2}, {4, 1}}, true},  // the other group is still met
    };
    for (const Case& c : cases) {
        MyRoleData role = Role(c.learned);
        EXPECT_EQ(TalentUtil::CanReduceTalent(role, 0, *Talent(1)), c.canReduce) << c.learned.size();
    }

    MyRoleData role = Role({{1, 1}});
    TalentUtil::ReduceTalent(role, 0, *Talent(1));
    EXPECT_TRUE(role.myTalentPageDataList[0]->myTalentDataList.empty());
}

TEST_F(LoadoutsTest, ATalentGivesWhatItsLevelAndAllLowerOnesAdd) {
    auto idsOf = [](const MyRoleData& role) {
        TalentUtil::Additions additions;
        TalentUtil::RoleTalentAdditionRow(role, additions);
        std::string ids;
        for (auto* row : additions) ids += row->ID;
        return ids;
    };
    MyRoleData role = Role({{1, 2}});
    EXPECT_EQ(idsOf(role), "AB");
    role.myTalentPageDataList[0]->myTalentDataList[0]->level = 1'000'000;  // other players may write anything
    EXPECT_EQ(idsOf(role), "ABC");
    role.myTalentPageDataList[0]->isWear = false;
    EXPECT_EQ(idsOf(role), "");
}

TEST_F(LoadoutsTest, SkillsOfSomeContainersAreReplaced) {
    PropertyAdditionConfig::Row addition;
    addition.SkillHolderSkillHookOperation = {0, 2, 1};
    addition.SkillHolderSkillHook = {"a", "b", "c"};
    std::vector<SkillContainerConfig::Row> rows(4);
    for (auto& row : rows) row.Skill = {"own"};
    PropertyAdditionUtil::SetSkillContainerConfigList(rows, {&addition});
    EXPECT_THAT(rows[0].Skill, ElementsAre("own"));
    EXPECT_THAT(rows[1].Skill, ElementsAre("a", "b"));
    EXPECT_THAT(rows[2].Skill, ElementsAre("c"));
    EXPECT_THAT(rows[3].Skill, ElementsAre("own"));
}

TEST_F(LoadoutsTest, APetsGiftsCountOnce) {
    MyPetData fox;
    fox.petid = "Fox";
    fox.petlevel = 2;
    PropertyConfig::Row row{};
    row.Attack = 1;
    PropertyAdditionUtil::Additions additions;
    EXPECT_EQ(PetUtil::GetPropertyRow(row, false, fox, additions).Attack, 8);
    EXPECT_EQ(additions.size(), 1u);
    EXPECT_EQ(PetUtil::GetPropertyRow(row, true, fox, additions).Attack, 1);
    EXPECT_TRUE(additions.empty());
}

TEST_F(LoadoutsTest, ACharactersNameIsItsRowWithoutTheLevel) {
    EXPECT_EQ(TalentUtil::NormalizePropertyConfig("Bow2man13"), "Bow2man");
    EXPECT_EQ(TalentUtil::NormalizePropertyConfig("Bowman"), "Bowman");
    EXPECT_EQ(TalentUtil::NormalizePropertyConfig("13"), "13");
}

}  // namespace
