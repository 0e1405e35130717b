#include "game/config/tables/Relics.h"
#include "game/panels/relics/RelicsCollectionNotification.h"
#include "game/panels/relics/RelicsInfomationPanel.h"
#include "game/protocol/messages/LoginMessages.h"
#include "tests/Ids.h"
#include "tests/every_panel/ServedTest.h"

using namespace vobrk;

namespace {

constexpr const char *tooth = "Hunter_Tooth", *buckle = "Guard_Buckle", *strap = "Hunter_Strap";
constexpr int ofTooth = 300001, ofBuckle = 300006, ofStrap = 300003;

struct RelicsTest : ServedTest {
    void SetUp() override {
        ServedTest::SetUp();
        Enter();
        for (int material : {diamond, fluorite}) {
            service.Step([&] { service.accounts.Spend(Uid(), material, Balance(material)); });
            Give(material, 0);
        }
    }
    const MyRelicsData& Relic(const char* id) { return user->relicsDataDic.at(id); }
    void Own(const char* id, int level, int star) {
        service.Step([&] {
            service.profiles.Change(Uid(), [&](S2C_Login& profile) {
                S2C_RelicsData& owned = FindOrAdd(profile.relicData, &S2C_RelicsData::relicsID, id);
                owned.level = level;
                owned.star = star;
                user->relicsDataDic.at(id).Update(owned);
            });
        });
    }
};

bool IsOnlyStars(const RelicsConfigRow& row) {
    return RelicsUpgradeConfig::Instance->Get(row.RelicsID)->Type1.empty();
}

TEST_F(RelicsTest, PiecesBecomeARelicThatGetsStars) {
    auto& panel = Open<RelicsCollectionNotification>();
    hand.Look("relics-none");
    EXPECT_TRUE(panel.emptyNotice.Object()->IsActive());
    Give(ofTooth, 30);
    panel.UpdateView();
    hand.Wait(0.1);
    hand.Look("relics-one");
    constexpr int pieces = 1, sets = 2;  // tabs with red marks for the same relics
    hand.Wait(1);
    for (int tab : {pieces, sets}) EXPECT_TRUE(panel.relicsTab[tab].redImg.Object()->IsActive()) << tab;
    RelicItem& first = panel.relicList.Shown(1)->relic[0];
    Press(first);
    Agree();
    hand.Wait(0.8);
    hand.Look("relics-made");
    CloseRewards();
    EXPECT_TRUE(Relic(tooth).complete);
    EXPECT_EQ(Balance(ofTooth), 20);
    for (int tab : {pieces, sets}) EXPECT_FALSE(panel.relicsTab[tab].redImg.Object()->IsActive()) << tab;

    Own(strap, 2, 1);
    Give(ofStrap, 10);
    panel.UpdateView();
    hand.Wait(0.1);
    hand.Look("relics-two");
    Press(*panel.oneKeyStarUpBtn);
    Agree();
    hand.Press(*panel.oneKeyStarUpBtn);
    hand.Wait(0.2);
    EXPECT_EQ(Relic(tooth).star, 1);
    EXPECT_EQ(Relic(strap).star, 2);
    EXPECT_EQ(user->materialDic[ofTooth], Balance(ofTooth));
}

TEST_F(RelicsTest, ALevelCraftsMissingMaterialsIfThatIsSwitchedOn) {
    Own(tooth, 4, 0);
    Give(fluorite, 400);
    Give(diamond, 60);
    auto& panel = Open<RelicsInfomationPanel>(std::string(tooth), true);
    hand.Look("relic-info");
    Press(*panel.enhanceBtn);
    hand.Look("relic-enhance");
    Press(*panel.enhanceBtn);
    EXPECT_EQ(Relic(tooth).level, 4) << "two stones are missing";
    Press(*panel.needMaterial[1].goodsItem);
    hand.Wait(0.3);
    hand.Look("relic-compose");
    Press(*panel.combinePanel->closeBtn);
    Press(*panel.checkAuto);
    hand.Look("relic-auto");
    hand.Press(*panel.enhanceBtn);
    hand.Press(*panel.enhanceBtn);  // before the answer
    hand.Wait(0.2);
    hand.Look("relic-raised");
    EXPECT_EQ(Relic(tooth).level, 5);
    EXPECT_EQ(Balance(fluorite), 400 - 160 - 120);
    EXPECT_EQ(Balance(diamond), 20);
    EXPECT_EQ(user->newYearMoney, Balance(fluorite));
}

TEST_F(RelicsTest, AwakeningUsesUpTheChosenPieces) {
    Own(tooth, 0, 5);
    Own(buckle, 0, 5);
    Give(ofTooth, 40);
    Give(ofBuckle, 50);
    auto& panel = Open<RelicsInfomationPanel>(std::string(tooth), true);
    Press(*panel.upStarBtn);
    hand.Look("relic-awake");
    Press(*panel.upStarBtn);
    EXPECT_EQ(Relic(tooth).star, 5) << "nothing is chosen yet";
    Press(*panel.needMaterial[1].goodsItem);
    hand.Wait(0.3);
    auto& popup = *panel.piecesChoosePanel;
    ASSERT_EQ(popup.piecesChooseItem.Count(), 2);
    Press(*popup.piecesChooseItem[1].amount->increase);
    Press(*popup.piecesChooseItem[0].amount->maxNum);  // no more than are needed
    hand.Look("relic-pieces");
    EXPECT_EQ(popup.piecesChooseItem[0].amount->Value() + popup.piecesChooseItem[1].amount->Value(), 30);
    Press(*popup.chooseBtn);
    hand.Look("relic-chosen");
    Press(*panel.upStarBtn);
    hand.Wait(0.2);
    hand.Look("relic-awoken");
    EXPECT_EQ(Relic(tooth).star, 6);
    EXPECT_EQ(Balance(ofTooth) + Balance(ofBuckle), 90 - 60);
}

TEST_F(RelicsTest, AFullCollectionShowsItsSetsAndWhatTheyGive) {
    int star = 0;
    for (const RelicsConfigRow& row : RelicsConfig::Instance->rowList()) {
        if (row.RelicsID == "Wanderer_Clover") continue;
        Own(row.RelicsID.c_str(), IsOnlyStars(row) ? 0 : 3, row.RelicsSetID == "Hunter" ? 3 : star++ % 7);
    }
    Give(300012, 7);
    auto& panel = Open<RelicsCollectionNotification>();
    hand.Look("relics-all");
    Press(panel.relicsTab[1]);
    hand.Look("relics-pieces");
    Press(panel.relicsTab[2]);
    hand.Look("relics-sets");
    EXPECT_EQ(panel.relicList.Shown(1)->relic.Count(), 4);
    Press(*panel.attributeSummaryBtn);
    hand.Wait(0.5);
    hand.Look("relics-summary");
    EXPECT_THAT(Ui::Dump(), testing::HasSubstr("2.3%")) << "damage by three stars and three levels";
    UIPanelManager::HidePanel("RelicsAttrNotification");
    UIPanelManager::ShowPanel("RelicsDrawCollectNotification");
    hand.Wait(0.6);
    hand.Look("relics-drawn");
}

}  // namespace
