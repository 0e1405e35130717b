#include "game/config/tables/Difficulty.h"
#include "game/core/EventName.h"
#include "game/core/ReplayRecord.h"
#include "game/core/SceneName.h"
#include "game/panels/factors/FactorNotification.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/UIPositions.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// In a gathering room with three open slots; 1001 and 1005 are of one group, 1002 of none.
struct FactorPanelsTest : AccountFixture {
    void SetUp() override {
        AccountFixture::SetUp();
        if (const char* art = std::getenv("VOBRK_ART")) AssetPackage::Default().AddFolder(art);
        ReplayRecord::replayMode = ReplayMode::SINGLE_PLAYER;  // what is written comes back at once
        SceneName::AfterSceneUnloaded("RoomFactor");
        run = RoomCustomDataManager::Instance();
        run->Init();
        run->difficulty = 1;
        run->playerAstrolabeLevelDic = {{1, 3}, {2, 2}};
        peer->State = ClientState::Joined;
        peer->mActors = {{1, peer->LocalPlayer}, {2, std::make_shared<QuillonPlayer>(2, false)}};
        peer->mMasterClientId = 1;
        user->materialDic = {{1001, 1}, {1002, 3}, {1003, 1}, {1004, 2}, {1005, 1}, {1007, 1}, {1011, 1}, {42, 9}};
        user->strengthDataManager.curStrength = 45;
    }
    void TearDown() override {
        ReplayRecord::ClearRecordFlag();
        AccountFixture::TearDown();
    }
    void Open() {
        UIPanelManager::ShowPanel("FactorNotification", false);
        hand.Wait(0.4);
        panel = UIPanelManager::GetPanel<FactorNotification>();
    }
    FactorNotification::Brilliance& Listed(int id) {
        for (int i = 0; i < panel->brilliance.Count(); i++) {
            if (panel->brilliance[i].id == id) return panel->brilliance[i];
        }
        throw std::out_of_range("not in the list");
    }
    std::vector<int> Listed() {
        std::vector<int> ids;
        for (int i = 0; i < panel->brilliance.Count(); i++) ids.push_back(panel->brilliance[i].id);
        return ids;
    }
    bool Press(const Elements& item) { return hand.Press(*item.Root()->GetComponent<Widget>()); }
    void Install(int id) {
        EXPECT_TRUE(Press(Listed(id)));
        EXPECT_TRUE(hand.Press(*panel->installbtn));
    }
    const std::vector<int>& Stored() { return run->playerSelectLightFactorDic[1]; }
    Vector2 Middle() { return *Ui::CenterOf(*panel->astrolabe); }

    RoomCustomDataManager* run;
    FactorNotification* panel = nullptr;
};

TEST_F(FactorPanelsTest, TheMasterFillsTheSlotsByButtonAndByHand) {
    Open();
    EXPECT_THAT(Listed(), ElementsAre(1011, 1007, 1005, 1004, 1003, 1002, 1001));
    EXPECT_FALSE(panel->installbtn.Object()->IsActive());
    hand.Look("factors-empty");

    Install(1005);
    EXPECT_THAT(Stored(), ElementsAre(1005));
    EXPECT_TRUE(panel->uninstallbtn.Object()->IsActive());
    EXPECT_TRUE(Press(Listed(1001)));  // of the same group
    EXPECT_TRUE(Listed(1001).limit.Object()->IsActive());
    EXPECT_FALSE(panel->installbtn.Object()->IsActive());

    const Vector2 feather = *Ui::CenterOf(*Listed(1002).icon);
    hand.Drag(feather, feather + Vector2{30, -60});  // not far enough
    EXPECT_THAT(Stored(), ElementsAre(1005));
    hand.Drag(feather, Middle());
    hand.Drag(*Ui::CenterOf(*Listed(1001).icon), Middle());
    EXPECT_THAT(Stored(), ElementsAre(1005, 1002));
    EXPECT_EQ(Listed(1002).num->text, "x2");
    EXPECT_EQ(panel->nightmarebg->nameText->text, "噩梦-I");
    Install(1002);
    EXPECT_EQ(panel->brilliancelevel->text, "5");
    EXPECT_EQ(panel->nightmarebg->nameText->text, "噩梦-II");
    hand.Wait(1);
    hand.Look("factors-full");
    EXPECT_TRUE(Press(Listed(1007)));  // all slots are taken
    EXPECT_FALSE(panel->installbtn.Object()->IsActive());

    // The other factors move up.
    hand.Drag(*Ui::CenterOf(*panel->factorBar[0].factor->icon), feather);
    EXPECT_THAT(Stored(), ElementsAre(1002, 1002));
    EXPECT_TRUE(Press(*panel->factorBar[0].factor));
    EXPECT_TRUE(hand.Press(*panel->uninstallbtn));
    EXPECT_THAT(Stored(), ElementsAre(1002));
    EXPECT_TRUE(hand.Press(*panel->closeBtn));
    hand.Wait(0.5);
    Open();
    EXPECT_TRUE(panel->factorBar[0].factor.Object()->IsActive());
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(FactorPanelsTest, TheWholeListIsFilteredAndSorted) {
    for (const FactorConfigRow& row : FactorConfig::Instance->rowList()) {
        if (row.Type == Factors::Light) user->materialDic[row.ID] = 2;
    }
    Open();
    EXPECT_EQ(panel->brilliance.Count(), 9);
    EXPECT_TRUE(hand.Press(*panel->unfoldBtn));
    hand.Wait(0.3);
    EXPECT_EQ(panel->morebrilliance.Count(), 12);
    hand.Look("factors-all");
    panel->dropdown->SetValue(3);
    EXPECT_EQ(panel->morebrilliance.Count(), 2);
    EXPECT_TRUE(hand.Press(*panel->riseordeclinebtn));
    EXPECT_EQ(panel->morebrilliance.Count(), 12);
    EXPECT_EQ(panel->morebrilliance[0].id, 1001);
    hand.Wait(0.1);
    EXPECT_TRUE(Press(panel->morebrilliance[0]));
    EXPECT_TRUE(hand.Press(*panel->installbtn));
    EXPECT_THAT(Stored(), ElementsAre(1001));
    EXPECT_TRUE(hand.Press(*panel->brillianceclose));
    EXPECT_FALSE(panel->brillianceunfoldbg.Object()->IsActive());
}

TEST_F(FactorPanelsTest, TheOthersWatchTheMaster) {
    ReplayRecord::ClearRecordFlag();
    peer->LocalPlayer->SetID(1);
    peer->mMasterClientId = 2;
    run->playerSelectLightFactorDic[2] = {1003, 42, 9999, 1002, 1007};  // unknown ones, and too many
    Open();
    EXPECT_THAT(Listed(), IsEmpty());
    EXPECT_TRUE(panel->prompt.Object()->IsActive());
    EXPECT_EQ(panel->brilliancelevel->text, "3");
    EXPECT_FALSE(panel->factorBar[2].factor.Object()->IsActive());
    EXPECT_TRUE(panel->factorBar[2].factorlock.Object()->IsActive());
    hand.Look("factors-watched");
    EXPECT_TRUE(Press(*panel->factorBar[0].factor));
    EXPECT_FALSE(panel->uninstallbtn.Object()->IsActive());
    hand.Drag(*Ui::CenterOf(*panel->factorBar[0].factor->icon), {100, 600});
    EXPECT_EQ(panel->brilliancelevel->text, "3");

    run->playerSelectLightFactorDic[2] = {1007};
    EventDispatcher::Instance().Dispatcher(EventName::RoomEvent::OnLightFactorChange);
    EXPECT_EQ(panel->brilliancelevel->text, "4");
    peer->mMasterClientId = 1;  // the master has left
    EventDispatcher::Instance().Dispatcher(EventName::TutorialMenuEvent::OnPlayerDisconnect);
    EXPECT_EQ(Listed().size(), 7u);
    EXPECT_FALSE(panel->factorBar[0].factor.Object()->IsActive());
    EXPECT_FALSE(panel->factorBar[2].factorlock.Object()->IsActive());
}

TEST_F(FactorPanelsTest, ALineSaysWhatEachFactorDoes) {
    run->playerSelectLightFactorDic[1] = {1002, 1003, 1007};
    Open();
    EXPECT_TRUE(hand.Press(*panel->brilliancefactor->moreBtn));
    hand.Wait(0.4);
    hand.Look("factors-lines");
    EXPECT_NE(Ui::Dump().find("命中时闪电在敌人之间跳跃"), std::string::npos);
    hand.PressAt({100, 400});
    hand.Wait(0.4);
    EXPECT_TRUE(hand.Press(*panel->nightmarebg->moreBtn));
    hand.Wait(0.4);
    hand.Look("factors-nightmare");
    EXPECT_NE(Ui::Dump().find("噩梦详情"), std::string::npos);
}

TEST_F(FactorPanelsTest, TheTownExplainsTheNightmareThatItShows) {
    SceneName::AfterSceneUnloaded(SceneName::Scene_Lobby);
    run->difficulty = 0;
    Open();
    ASSERT_TRUE(panel->nightmarebg->difficulty[0].Root()->IsActive());
    const std::string& effect = panel->nightmarebg->difficulty[0].explan->text;
    EXPECT_TRUE(hand.Press(*panel->nightmarebg->moreBtn));
    hand.Wait(0.4);
    const std::string shown = Ui::Dump();
    EXPECT_NE(shown.find(effect, shown.find("噩梦详情")), std::string::npos) << shown;
}

}  // namespace
