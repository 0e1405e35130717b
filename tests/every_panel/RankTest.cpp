#include "game/panels/lobby/NewLobbyUINotification.h"
#include "game/panels/rank/AchievementDetailNotification.h"
#include "game/panels/rank/AchievementNotification.h"
#include "game/panels/rank/HuntingNotification.h"
#include "game/panels/rank/PromotionNotification.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "service/kit/Tasks.h"
#include "tests/Ids.h"
#include "tests/every_panel/ServedTest.h"

using namespace vobrk;

namespace {

class RankTest : public ServedTest {
protected:
    void SetUp() override {
        ServedTest::SetUp();
        Enter();
    }
    void Tell() {
        service.SendAccount(*service.FindSession(Uid()), ApiMessage::Success);
        hand.Wait(0.1);
    }
    void EarnSecond() {
        service.profiles.Change(Uid(), [](S2C_Login& profile) {
            ProcessData& runs = profile.processDataArray.emplace_back();
            runs.totalGameType = 2;
            runs.level = 4;
        });
        Tell();
    }
    void Be(int rank) {
        service.profiles.Change(Uid(), [&](S2C_Login& profile) { profile.hunterLevel = rank; });
        Tell();
    }
};

TEST_F(RankTest, APromotionShowsWhatItBrings) {
    EarnSecond();
    auto& road = Open<HuntingNotification>();
    hand.Look("road");
    Press(*road.flag[2].FlagBar);  // too far ahead
    EXPECT_FALSE(UIPanelManager::HasPanel("PromotionNotification"));
    Press(*road.flag[1].FlagBar);
    auto& promotion = *UIPanelManager::GetPanel<PromotionNotification>();
    hand.Look("promotion");
    const int had = Balance(diamond);
    hand.Press(*promotion.upgrade);
    hand.Press(*promotion.upgrade);
    hand.Wait(1.5);
    hand.Look("promotion-box");
    EXPECT_EQ(user->hunterLevel, 2);
    EXPECT_EQ(Balance(diamond), had + 100);
    EXPECT_EQ(int{user->diamond}, had + 100);
    EXPECT_EQ(user->materialDic[scroll], Balance(scroll));
    EXPECT_TRUE(user->unlockItemSet.contains(UnlockItem::CardBox));
    EXPECT_FALSE(promotion.IsShow());
    CloseRewards();
    hand.Look("promotion-opens");
    UIPanelManager::HidePanel("OpenTreasureNotification");
    hand.Wait(0.5);
    Press(*road.flag[2].FlagBar);
    hand.Look("promotion-next");
    EXPECT_FALSE(promotion.upgrade->Owner()->IsActive());
    EXPECT_EQ(promotion.Item.Count(), 2);
}

TEST_F(RankTest, APromotionIsShownEvenIfItsAnswerWasLost) {
    EarnSecond();
    Press(*Open<HuntingNotification>().flag[1].FlagBar);
    auto& promotion = *UIPanelManager::GetPanel<PromotionNotification>();
    const int had = Balance(diamond);
    PressAndLoseLine(*promotion.upgrade);
    hand.Look("promotion-lost");
    EXPECT_EQ(int{user->diamond}, had + 100);
    EXPECT_FALSE(promotion.IsShow());
    EXPECT_TRUE(UIPanelManager::GetPanel("NewOpenGetItemsNotification")->IsShow());
}

TEST_F(RankTest, APromotionInTheTownsMenuIsShownEvenIfItsAnswerWasLost) {
    EarnSecond();
    auto& menu = Open<NewLobbyUINotification>();
    const int had = Balance(diamond);
    PressAndLoseLine(*menu.hunterMission->finishUpLevelBtn);
    EXPECT_EQ(int{user->diamond}, had + 100);
    ASSERT_TRUE(UIPanelManager::HasPanel("NewOpenGetItemsNotification"));
    EXPECT_TRUE(UIPanelManager::GetPanel("NewOpenGetItemsNotification")->IsShow());
}

TEST_F(RankTest, TheFlagsShowThePlayersRank) {
    for (int rank : {5, 12, 22}) {
        Be(rank);
        auto& road = Open<HuntingNotification>();
        hand.Look("road-" + std::to_string(rank));
        if (rank < 22) {
            EXPECT_EQ(road.flag[rank].promotion->text, "下一级");
        }
        road.Hide();
        hand.Wait(0.5);
    }
}

TEST_F(RankTest, AWidePhoneShowsMoreAchievementsInALine) {
    hand = Hand({2400, 1080});
    auto& list = Open<AchievementNotification>();
    hand.Wait(0.6);
    hand.Look("achievements-phone");
    const auto first = Ui::CenterOf(*list.achievementItem[0].Root()->GetComponent<Widget>());
    const auto fourth = Ui::CenterOf(*list.achievementItem[3].Root()->GetComponent<Widget>());
    ASSERT_TRUE(first && fourth);
    EXPECT_FLOAT_EQ(first->y, fourth->y);
}

TEST_F(RankTest, AnAchievementsChestIsOpenedAndItsSignWorn) {
    constexpr int leaders = 10005;
    service.Step([&] { Tasks::Count(service, Uid(), Tasks::achievements, leaders, 200); });
    Tell();
    auto& list = Open<AchievementNotification>();
    hand.Wait(0.6);
    hand.Look("achievements");
    Press(list.achievementItem[5]);
    auto& detail = *UIPanelManager::GetPanel<AchievementDetailNotification>();
    hand.Look("achievement");
    const int had = Balance(diamond);
    hand.Press(*detail.treasureBtn);
    hand.Press(*detail.treasureBtn);
    hand.Wait(1);
    CloseRewards();
    EXPECT_EQ(Balance(diamond), had + 200);
    EXPECT_EQ(int{user->diamond}, had + 200);
    Press(*detail.wearBtn);
    EXPECT_EQ(detail.wearText->text, "佩戴中");
    hand.Look("achievement-worn");
    detail.Hide();
    hand.Wait(0.5);
    EXPECT_FALSE(list.achievementItem[5].redImageObj->Owner()->IsActive());
}

}  // namespace
