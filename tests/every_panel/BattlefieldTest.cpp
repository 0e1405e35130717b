#include "game/config/GameType.h"
#include "game/config/tables/Cards.h"
#include "game/panels/modes/battlefield/NewIDBBaseNotification.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "tests/every_panel/ServedTest.h"
#include "tests/service/HasBegun.h"

using namespace vobrk;

namespace {

// The battlefield's entry, boxes and ranking, with the service behind them.
struct BattlefieldTest : ServedTest {
    static constexpr int badge = 2322;
    static constexpr int64_t minute = 60'000, week = 7 * 86'400'000;

    void Play(int score, int seconds = 170, int periodsAgo = 0) {
        C2S_Count run;
        run.roomId = "battlefield " + std::to_string(++runs);
        run.gameType = GameType::IDB;
        run.difficulty = difficulty;
        run.numOfPeriods = user->idbNumOfPeriods;
        run.gameTypeOtherMessage = Text("{0}|{1}", seconds * 1000, score);
        run.characterName = {"Bowman"};
        run.roomNickNameArray = {QuillonNetwork::playerName()};
        run.characterSkin = {0};
        HasBegun(service, run, {Uid()}, periodsAgo * week);
        Send(run);
        hand.Wait(0.1);
    }
    NewIDBBaseNotification& OpenEntry() { return Open<NewIDBBaseNotification>(); }
    S2C_MailData Letter(const std::string& title) {
        for (const S2C_MailData& letter : user->mailDataList)
            if (letter.title == title) return letter;
        return {};
    }
    int runs = 0, difficulty = 0;
};

TEST_F(BattlefieldTest, EachScoreOpensItsBoxOnce) {
    Enter();
    auto* panel = &OpenEntry();
    hand.Look("battlefield-new");
    Press(*panel->boxCell[0].boxBtn);  // what is in it
    EXPECT_EQ(Balance(badge), 0);
    UIPanelManager::HidePanel("ViewTreasureChestNotification");
    Play(25'000);          // an impossible score
    Play(12'000, 10);      // impossible in that time
    Play(12'000, 170, 1);  // of another period
    Play(6500);
    Play(2000);
    panel->Hide();
    panel = &OpenEntry();
    hand.Look("battlefield");
    EXPECT_NE(panel->TitleBar[2].Text->text.find("6500"), std::string::npos);
    Press(*panel->boxCell[1].boxBtn);  // opens both ready boxes
    hand.Look("battlefield-boxes");
    const int badges = Balance(badge);
    EXPECT_GT(badges, 0);
    CloseRewards();
    Press(*panel->boxCell[0].boxBtn);
    C2S_IDBOpenBox again;
    again.openBoxIDArray = {3209, 3211, 3213, 1};
    Send(again);
    hand.Wait(0.2);
    EXPECT_EQ(Balance(badge), badges);
    UIPanelManager::HidePanel("ViewTreasureChestNotification");
    hand.Wait(0.5);
    Press(*panel->shopButton);
    hand.Look("battlefield-shop");
}

TEST_F(BattlefieldTest, ThePeriodEndsWithLettersForPlacesAndUnclaimedBoxes) {
    Enter();
    Play(6500);
    OpenEntry();
    Press(*UIPanelManager::GetPanel<NewIDBBaseNotification>()->rankButton);
    hand.Look("battlefield-ranking");
    PressShown("rewardBtn");
    hand.Look("battlefield-rewards");
    Send(C2S_PlaySceneState());  // in the town
    for (int64_t later : {minute, week}) {
        ahead += later;
        service.Update();
    }
    hand.Wait(1);
    EXPECT_EQ(Letter("异界战场排行奖励").itemData.numArray.at(0), 170);
    EXPECT_THAT(Letter("替你收好了").itemData.typeArray, testing::Contains(badge));
    Play(9000, 170, 1);  // a run that began in the last period
    auto& panel = OpenEntry();
    EXPECT_NE(panel.TitleBar[2].Text->text.find(" 0"), std::string::npos);
}

TEST_F(BattlefieldTest, TheHardModeNeedsAGreatCollection) {
    Enter();
    difficulty = 1;
    Play(12'000);  // claims a hard run without the stars for it
    auto& panel = OpenEntry();
    for (int box = 0; box < panel.boxCell.Count(); box++)
        EXPECT_EQ(panel.boxCell[box].glow.Object()->IsActiveSelf(), box < 4) << box;
    Press(panel.ModeBtn[1]);
    EXPECT_TRUE(panel.boxCell[0].Root()->IsActive());
    std::vector<NewCardData> cards;
    for (auto& row : NewCardPackageConfig::Instance->rowList()) {
        cards.emplace_back().newCardPackageConfig = row.ID;
        cards.back().level = 10;
    }
    user->newCardPackageData.SetProtocol(cards, {});
    Press(panel.ModeBtn[1]);
    EXPECT_FALSE(panel.boxCell[0].Root()->IsActive());
    EXPECT_TRUE(panel.boxCell[4].Root()->IsActive());
    panel.Hide();
    OpenEntry();
    hand.Look("battlefield-hard");
}

}  // namespace
