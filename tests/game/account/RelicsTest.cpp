#include "game/account/relics/RelicsUtils.h"

#include "game/account/money/Rewards.h"
#include "game/config/tables/BuffSkills.h"
#include "game/config/tables/Settings.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::Pair;

namespace {

// Three relics of a set, of which the last grows with a condition.
class RelicsTest : public AccountFixture {
protected:
    void SetUp() override {
        AccountFixture::SetUp();
        const Cells common{{"BaseBuffValue", "2"}, {"GradeMultiplier", "1;1;1;1.5;2;2.5;3"},
                           {"Rarity", "4"},        {"NeedPieces", "10"},
                           {"RelicsSetID", "Sun"}, {"Score", "1"}};
        auto relic = [&](const char* id, const char* pieces, const char* limit, const char* condition) {
            Cells row = common;
            row.insert({{"RelicsID", id},
                        {"MaterialConfig", pieces},
                        {"EffectLevelLimit", limit},
                        {"EffectLevelCondition", condition}});
            return row;
        };
        LoadRows<RelicsConfig>({relic("Ring", "9001", "0;1;2", ""), relic("Axe", "9002", "0;1;2", ""),
                                relic("Bell", "9003", "3", "7")});
        LoadRows<RelicsSetConfig>({{{"RelicsSetID", "Sun"},
                                    {"RelicsID", "Ring;Axe;Bell"},
                                    {"BuffSkill1", "B1"},
                                    {"BuffSkill2", "B2"},
                                    {"BuffSkill3", "B3"}}});
        LoadRows<RelicsUpgradeConfig>({{{"RelicsID", "Ring"},
                                        {"Type1", "0;0"},
                                        {"Num", "100;100"},
                                        {"Type2", "5007;5007"},
                                        {"Num2", "2;2"},
                                        {"Type3", "-1;-1"},
                                        {"Num3", "0;0"},
                                        {"Num4", "5;5;5;5;0;20;0"},
                                        {"Num5", "0;0;0;0;0;30;0"}}});
        LoadRows<BaseSettingConfig>(
            {{{"ID", "RelicsUpgradeMaterial2to3"}, {"Value3", "5006;0"}, {"Value4", "3;10"}},
             {{"ID", "RelicsUpgradeMaterial1to2"}, {"Value3", "5005;0"}, {"Value4", "2;5"}}});
        MyRelicsData::GetDataDic(user->relicsDataDic, {});
    }
    MyRelicsData& Own(const std::string& id, int level, int star) {
        MyRelicsData& relic = user->relicsDataDic.at(id);
        relic.complete = true;
        relic.level = level;
        relic.star = star;
        return relic;
    }
};

TEST_F(RelicsTest, TellRunsHowStrongTheyAreAndWhatTheirSetGives) {
    user->relicConditionDic[7] = 5;
    Own("Bell", 0, 6);
    Own("Ring", 1, 3);
    EXPECT_THAT(MyRelicsData::ToStringArray(user->relicsDataDic), ElementsAre("Ring|2500", "Bell|9000"));
    for (auto [star, buff] : {std::pair{2, "Buff|B1"}, {4, "Buff|B2"}, {6, "Buff|B3"}}) {
        Own("Ring", 5, 6);  // above its last level's number
        Own("Axe", 0, star);
        EXPECT_EQ(MyRelicsData::ToStringArray(user->relicsDataDic).back(), buff);
    }
    EXPECT_EQ(user->relicsDataDic.at("Ring").ToString(), "Ring|5000");
    user->relicConditionDic.clear();
    EXPECT_EQ(user->relicsDataDic.at("Bell").ToString(), "Bell|0");
}

TEST_F(RelicsTest, GrowWithWhatTheAccountHasAndCanMake) {
    MyRelicsData& ring = Own("Ring", 0, 0);
    auto& have = user->materialDic;
    user->diamond = 119;
    have[5006] = 6;
    EXPECT_FALSE(ring.CanEnhance());  // both cost 20 diamonds more than the level does
    user->diamond = 120;
    EXPECT_TRUE(ring.CanEnhance());
    have[5006] = 5;  // the sixth takes two of 5005 and 5 diamonds
    have[5005] = 2;
    user->diamond = 124;
    EXPECT_FALSE(ring.CanEnhance());
    user->diamond = 125;
    EXPECT_TRUE(ring.CanEnhance());
    have[5005] = 1;
    EXPECT_FALSE(ring.CanEnhance());
    have[5007] = 2;
    EXPECT_TRUE(ring.CanEnhance());
    ring.level = 2;
    EXPECT_FALSE(ring.CanEnhance());

    have[9001] = 25;
    EXPECT_TRUE(ring.CanUpStar());
    ring.star = 4;
    EXPECT_FALSE(ring.CanUpStar());
    ring.star = 5;  // awakes with 30 pieces of its rarity
    EXPECT_FALSE(ring.CanUpStar());
    have[9002] = 25;
    EXPECT_FALSE(ring.CanUpStar());
    Own("Axe", 0, 5);
    EXPECT_TRUE(ring.CanUpStar());
    ring.star = 6;
    EXPECT_FALSE(ring.CanUpStar());
}

TEST_F(RelicsTest, AreCompletedWithTheirPiecesAndResetByALogin) {
    user->materialDic[9001] = 10;
    EXPECT_TRUE(RelicsUtils::IsRelicsCanComplete("Ring"));
    EXPECT_TRUE(user->relicsDataDic.at("Axe").RelicsSetRed());
    Utils::AddOutsideType(10, "Ring", 1);
    EXPECT_TRUE(RelicsUtils::IsRelicsComplete("Ring"));
    EXPECT_FALSE(RelicsUtils::IsRelicsCanComplete("Ring"));
    EXPECT_EQ(RelicsUtils::GetRelicsTypeCollectProgress(0), std::pair(1, 3));
    EXPECT_EQ(RelicsUtils::GetRelicsAttrInfo("Ring").value, 2);
    EXPECT_EQ(RelicsUtils::GetRelicsAttrInfo("Axe").value, 0);

    S2C_RelicsData axe;
    axe.relicsID = "Axe";
    axe.level = 1;
    axe.star = 2;
    MyRelicsData::GetDataDic(user->relicsDataDic, {axe});
    EXPECT_FALSE(RelicsUtils::IsRelicsComplete("Ring"));
    EXPECT_EQ(RelicsUtils::GetRelicsAttrInfo("Axe").value, 4);
    EXPECT_EQ(RelicsUtils::GetTotalRelicsGrade(), 6);
}

// Fights count in whole numbers: what a relic shows is what its buff gives, at every star and level.
TEST_F(RelicsTest, ShowWhatFightsCount) {
    AssetLoadConfig tables(UnloadChoice::UnloadImmediately);
    ConfigManager::Init(tables, true);
    ASSERT_TRUE(RelicsConfig::Instance->ContainsKey("Hunter_Strap"));
    for (const RelicsConfigRow& row : RelicsConfig::Instance->rowList()) {
        const BuffSkillConfigRow* buff = BuffSkillConfig::Instance->TryGet(row.BaseBuffSkill);
        int base = 1;  // of souls and gold
        for (auto column :
             {&BuffSkillConfigRow::AddSpeed, &BuffSkillConfigRow::AddDamage, &BuffSkillConfigRow::AddHpMax,
              &BuffSkillConfigRow::AddShieldMax, &BuffSkillConfigRow::AddGoldFallProbability,
              &BuffSkillConfigRow::AddTreasureFallProbability, &BuffSkillConfigRow::AddCriticalChance,
              &BuffSkillConfigRow::ReduceReloadTimePercent, &BuffSkillConfigRow::AddDodgeProbability,
              &BuffSkillConfigRow::AddShieldRecoverTime, &BuffSkillConfigRow::AddDamageMul}) {
            if (buff && buff->*column != 0) base = std::abs(buff->*column);
        }
        MyRelicsData relic(row);
        relic.complete = true;
        for (relic.star = 0; relic.star <= 6; relic.star++) {
            for (relic.level = 0; relic.level <= 12; relic.level++) {
                const std::string told = relic.ToString();
                const int strength = std::stoi(told.substr(told.find('|') + 1));
                const float counted = buff ? static_cast<float>((base * strength + 500) / 1000)
                                           : static_cast<float>(strength / 1000);
                EXPECT_NEAR(relic.GetRelicsValue(), row.BaseBuffValue * counted / static_cast<float>(base),
                            0.006)
                    << told << " star " << relic.star;
            }
        }
    }
}

}  // namespace
