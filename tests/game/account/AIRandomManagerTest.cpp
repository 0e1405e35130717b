#include "game/account/runs/AIRandomManager.h"

#include <random>

#include "game/config/tables/Cards.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Skins.h"
#include "game/run/loadouts/TalentUtil.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

class AIRandomManagerTest : public AccountFixture {
protected:
    void SetUp() override {
        AccountFixture::SetUp();
        LoadRows<PropertyConfig>(
            {{{"ID", "Old"}, {"Strength", "5"}, {"Shield", "9"}, {"BaseMoveSpeed", "5500"}},
             {{"ID", "Old1"}, {"Strength", "5"}, {"Shield", "9"}, {"BaseMoveSpeed", "5500"}},
             {{"ID", "Old2"}, {"Strength", "5"}, {"Shield", "9"}, {"BaseMoveSpeed", "5500"}}});
        LoadRows<SkinConfig>({{{"ID", "Old1"}}, {{"ID", "Old2"}}});
        LoadRows<BaseSettingConfig>({{{"ID", "OldTalentPage"}, {"Value3", "1;2"}},
                                     {{"ID", "StrengthenNum"}, {"Value3", "2;2"}},
                                     {{"ID", "NormalNewCardPackageCardNum"}, {"Value1", "2"}},
                                     {{"ID", "EditorNewCardPackageBaseCard"}, {"Value2", "A;B;C"}}});
        LoadRows<TalentPageConfig>({{{"ID", "1"}, {"TalentID", "1;2"}}, {{"ID", "2"}, {"TalentID", "1;2"}}});
        LoadRows<TalentConfig>({{{"ID", "1"}, {"Level", "3"}}, {{"ID", "2"}, {"Level", "9"}}});
        LoadRows<PropertyAdditionConfig>({{{"ID", "Health"}, {"StrengthAdd", "2"}},
                                          {{"ID", "Shield"}, {"ShieldAdd", "9"}},
                                          {{"ID", "None"}}});
        std::vector<Cells> points;
        for (auto [kind, gives] :
             {std::pair{"0", "Health"}, {"1", "Shield"}, {"2", "None"}, {"3", "None"}, {"4", "None"}})
            points.push_back({{"ID", "4000" + std::string(kind)}, {"PropertyAdditionConfig", gives}});
        LoadRows<PropertyStrengthenConfig>(points);
        LoadRows<CardConfig>({{{"ID", "A"}}, {{"ID", "B"}}, {{"ID", "C"}}});
    }
    std::mt19937 random{1};
    AIRandomManager::Range range = [this](int min, int max) {
        return std::uniform_int_distribution(min, std::max(max - 1, min))(random);
    };
};

TEST_F(AIRandomManagerTest, MakesPlayersAboutAsStrongAsTheHost) {
    MyRoleData host;
    host.role = "Old";
    host.roleLevel = 1;
    TalentPageData page;
    page.id = 1;
    page.isWear = true;
    host.myTalentPageDataList = {std::make_shared<MyTalentPageData>(page)};
    TalentUtil::AddTalent(host, 0, *TalentConfig::Instance->Get(1));
    std::set<int> levels, skins, talents;
    for (int i = 0; i < 200; i++) {
        const MyRoleData role = AIRandomManager::GetAIRoleData(host, range);
        EXPECT_EQ(role.role, "Old");
        levels.insert(role.roleLevel);
        skins.insert(role.curSkin);
        talents.insert(role.talentLevel);
        int spent = 0, worn = 0;
        for (auto& own : role.myTalentPageDataList) spent += own->GetTotalLevel(), worn += own->isWear;
        EXPECT_EQ(worn, 1);
        EXPECT_EQ(spent, role.talentLevel);
        // Its shield is full: health gains most until it is, too.
        EXPECT_EQ(role.myStrengthenIdList.size(), 2u * role.roleLevel);
        for (size_t point = 0; point < std::min<size_t>(role.myStrengthenIdList.size(), 2); point++)
            EXPECT_EQ(role.myStrengthenIdList[point], 40000);
    }
    EXPECT_THAT(levels, testing::ElementsAre(0, 1, 2));
    EXPECT_THAT(skins, testing::ElementsAre(0, 1, 2));
    EXPECT_THAT(talents, testing::ElementsAre(0, 1, 2, 3, 4, 5));
    EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(AIRandomManagerTest, GivesThemDifferentCards) {
    for (const std::vector<std::string>& ids : {std::vector<std::string>{}, {"A"}, {"A", "B", "C"}}) {
        const std::vector<int> cards = AIRandomManager::GetPlayerNewCardPackage(ids);
        ASSERT_EQ(cards.size(), 2u);
        EXPECT_NE(cards[0], cards[1]);
    }
    EXPECT_THAT(errors, testing::ElementsAre("AIRandomManager GetPlayerNewCardPackage传进来的参数小于2 为1"));
}

}  // namespace
