#include <gmock/gmock.h>

#include "engine/base/Text.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/SeasonTalents.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Talents.h"
#include "game/protocol/NetSystemManager.h"
#include "game/protocol/records/MyPetData.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/protocol/records/MySeasonData.h"
#include "tests/game/config/TableRows.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

struct RecordsTest : testing::Test {
    static void SetUpTestSuite() {
        LoadRows<TalentConfig>({{{"ID", "7"}, {"Level", "3"}}, {{"ID", "8"}, {"Level", "1"}}});
        LoadRows<TalentPageConfig>({{{"ID", "1"}, {"Type", "0"}}, {{"ID", "2"}, {"Type", "1"}}});
        LoadRows<BaseSettingConfig>({{{"ID", "StrengthenNum"}, {"Value3", "1;2;3"}},
                                 {{"ID", "BowmanTalentPage"}, {"Value3", "1;2"}}});
        LoadRows<PropertyConfig>(
            {{{"ID", "Bowman"}, {"Attack", "10"}, {"BaseCard", "A;B;A"}, {"BaseWeapon", "Bow"}},
             {{"ID", "Bowman2"}, {"Attack", "20"}}});
        LoadRows<PropertyAdditionConfig>(
            {{{"ID", "Strong"},
              {"AttackAdd", "5"},
              {"BaseCardOperation", "0;1;1;2"},
              {"BaseCard", "A;A;X;B"}},
             {{"ID", "Armed"}, {"IsBaseWeaponOverride", "1"}, {"BaseWeaponOverride", "Gun"}}});
        LoadRows<PropertyStrengthenConfig>({{{"ID", "10000"}, {"PropertyAdditionConfig", "Strong;Armed"}}});
        LoadRows<PetConfig>({{{"ID", "A"}}, {{"ID", "B"}}, {{"ID", "C"}}});
        LoadRows<SeasonTalentConfig>(
            {{{"ID", "12"}, {"TeamAddSeasonScoreType", "0;1"}, {"TeamAddSeasonScorePercent", "20;50"}},
             {{"ID", "13"}, {"TeamAddSeasonScoreType", "0"}, {"TeamAddSeasonScorePercent", "30"}},
             {{"ID", "14"}}});
    }
    static S2C_TalentData Talent(int id, int level) {
        S2C_TalentData talent;
        talent.talentId = id;
        talent.level = level;
        return talent;
    }
    static S2C_RoleData Bowman() {
        S2C_RoleData data;
        data.role = "Bowman";
        data.talentLevel = 5;
        data.normalTalentLevel = 9;
        data.talentArray = {Talent(7, 2), Talent(99, 1), Talent(8, 4)};  // 99 is of a later version
        data.talentPageArray.resize(3);
        data.talentPageArray[0].id = 1;
        data.talentPageArray[1].id = 2;
        data.talentPageArray[1].talentDataArray = {Talent(7, 1), Talent(99, 5)};
        data.talentPageArray[2].id = 99;
        return data;
    }
};

TEST_F(RecordsTest, ACharacterCountsItsPoints) {
    MyRoleData role(Bowman());
    EXPECT_EQ(role.talentAddNum(), -1);
    ASSERT_EQ(role.myTalentPageDataList.size(), 2u);
    EXPECT_EQ(role.GetTalentPageCanLevelUpNum(0), 5);
    EXPECT_EQ(role.GetTalentPageCanLevelUpNum(1), 8);
    EXPECT_EQ(role.myTalentPageDataList[1]->GetLevel(7), 1);
    EXPECT_EQ(role.myTalentPageDataList[1]->GetLevel(8), 0);
    EXPECT_EQ(role.myTalentPageDataList[1]->GetNextLevel(3, 7), 3);
    EXPECT_THAT(*role.GetTalentPage(), ElementsAre(1, 2));

    role.myStrengthenIdList = {10000, 10000};
    EXPECT_EQ(role.GetCanAddPropertyNum(), -2);
    role.roleLevel = 2;
    EXPECT_EQ(role.GetCanAddPropertyNum(), 1);
}

TEST_F(RecordsTest, PropertyPointsChangeACopyOfTheRow) {
    MyRoleData role(Bowman());
    role.myStrengthenIdList = {99, 10000};  // 99 is of a later version
    role.roleLevel = -1;
    PropertyConfig::Row row = role.GetPropertyRowWithStrengthen();
    EXPECT_EQ(row.Attack, 15);
    EXPECT_THAT(row.BaseCard, ElementsAre("B", "A", "A"));
    EXPECT_EQ(row.BaseWeapon, "Gun");
    EXPECT_EQ(MyRoleData::GetPropertyConfig(role)->Attack, 10);
    role.roleLevel = 2;
    EXPECT_EQ(MyRoleData::GetPropertyConfig(role)->Attack, 20);
    role.roleLevel = 3;
    EXPECT_EQ(MyRoleData::GetPropertyConfig(role), nullptr);
}

TEST_F(RecordsTest, ACharacterTravelsAsItsListsAre) {
    MyRoleData role(Bowman());
    MyRoleData copy = role;
    copy.myTalentPageDataList.pop_back();
    copy.myTalentPageDataList[0]->myTalentDataList.push_back(
        std::make_shared<MyTalentData>(TalentConfig::Instance->Get(8), 1));
    ASSERT_EQ(role.myTalentPageDataList.size(), 2u);

    auto sent = NetSystemManager::GetProtocol(NetSystemManager::GetProtocolBytes(role));
    auto& received = dynamic_cast<S2C_RoleData&>(*sent);
    ASSERT_EQ(received.talentPageArray.size(), 2u);
    EXPECT_EQ(received.talentPageArray[0].talentDataArray[0].talentId, 8);
    EXPECT_EQ(received.talentArray.size(), 2u);
    EXPECT_FALSE(received.strengthenId.IsNull());
}

TEST_F(RecordsTest, EveryPetIsListedInTheOrderOfTheTable) {
    std::vector<S2C_PetData> owned(2);
    owned[0].petid = "X";
    owned[1].petid = "C";
    owned[1].petlevel = 3;
    owned[1].iswear = true;
    std::vector<MyPetData> pets = MyPetData::GetPetDataArray(owned);
    ASSERT_EQ(pets.size(), 3u);
    EXPECT_EQ(pets[0].petid, "A");
    EXPECT_THAT(pets[0].petgemarray, ElementsAre(-1, -1, -1, -1, -1));
    EXPECT_EQ(pets[2].GetLevel("C"), 3);
    EXPECT_EQ(pets[2].GetLevel("A"), -1);
    EXPECT_TRUE(pets[2].GetPetGemArray("A").IsNull());
    EXPECT_TRUE(pets[2].GetIsWear("C"));
    EXPECT_TRUE(MyPetData(owned[0]).petid.empty());
}

TEST_F(RecordsTest, SeasonTalentsRaiseTheScore) {
    MySeasonData season;
    season.seasonTeamID = 7;
    season.isHavePrivilegeCard = true;
    season.mySeasonTalentDataArray = {Talent(12, 2)};
    std::string hex;
    for (uint8_t byte : NetSystemManager::GetProtocolBytes(season)) hex += Text("{0:02X}", byte);
    EXPECT_EQ(hex,
              "000027100000000701"
              "00010000000C00000002");
    EXPECT_EQ(season.ToString(), "7");

    EXPECT_FLOAT_EQ(season.GetAddSeasonScorePercent(2), 0.1f);
    season.mySeasonTalentDataArray = {Talent(12, 2), Talent(13, 1), Talent(13, 0),
                                      Talent(14, 1), Talent(13, 9), Talent(99, 1)};
    auto received = NetSystemManager::GetProtocol(NetSystemManager::GetProtocolBytes(season));
    EXPECT_FLOAT_EQ(dynamic_cast<MySeasonData&>(*received).GetAddSeasonScorePercent(2), 0.13f);
}

}  // namespace
