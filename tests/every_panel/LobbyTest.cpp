#include "engine/view/Input.h"
#include "game/account/Entry.h"
#include "game/account/Lessons.h"
#include "game/config/GameType.h"
#include "game/panels/lobby/NewLobbyUINotification.h"
#include "game/panels/profile/SpeakerSubPanel.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "service/Growth.h"
#include "service/MessageHandler.h"
#include "tests/every_panel/ServedTest.h"

using namespace vobrk;

namespace {

struct LobbyTest : ServedTest {
    void SetUp() override {
        ServedTest::SetUp();
        Enter();
    }
    NewLobbyUINotification& OpenAt(int level) {
        user->hunterLevel = level;
        UIPanelManager::HidePanel("NewLobbyUINotification");
        hand.Wait(0.5);
        return Open<NewLobbyUINotification>();
    }
    void OwnEverything() {
        service.Step([&] { OpenEverything(service, Uid()); });
        service.SendAccount(*service.FindSession(Uid()), ApiMessage::Success);
        hand.Wait(0.1);
    }
    static bool IsSeen(const Widget& widget) { return Ui::CenterOf(widget).has_value(); }
};

TEST_F(LobbyTest, EntrancesComeWithRanks) {
    auto& panel = OpenAt(1);
    hand.Look("lobby-1");
    for (const Widget* always : {&*panel.startBtn, &*panel.townBtn, &*panel.settingBtn})
        EXPECT_TRUE(IsSeen(*always)) << always->Owner()->name;
    EXPECT_FALSE(IsSeen(*panel.summonCardBtn));
    OpenAt(3);
    hand.Look("lobby-3");
    EXPECT_TRUE(IsSeen(*panel.summonCardBtn));
    EXPECT_TRUE(IsSeen(*panel.relicsLockImg));
    EXPECT_FALSE(IsSeen(*panel.shopBtn));
    Press(*panel.relicsBtn);
    EXPECT_FALSE(UIPanelManager::HasPanel("RelicsDrawNotification"));
    OwnEverything();
    EXPECT_TRUE(IsSeen(*panel.shopBtn));
    EXPECT_FALSE(IsSeen(*panel.relicsLockImg));
    Press(*panel.relicsBtn);
    EXPECT_TRUE(UIPanelManager::HasPanel("RelicsDrawNotification"));
}

TEST_F(LobbyTest, OneListIsOpenAtATime) {
    OwnEverything();
    auto& panel = Open<NewLobbyUINotification>();
    hand.Look("lobby-all");
    Press(*panel.prepareBtn);
    hand.Look("lobby-prepare");
    EXPECT_TRUE(IsSeen(*panel.dropObj));
    Press(*panel.welfareBtn);
    hand.Look("lobby-welfare");
    EXPECT_TRUE(IsSeen(*panel.welfareObj));
    EXPECT_FALSE(IsSeen(*panel.dropObj));
    Press(*panel.welfareBtn);
    EXPECT_FALSE(IsSeen(*panel.welfareObj));
    user->activityFlipCardInfo.season = 1;
    user->activityFlipCardInfo.endTime = INT32_MAX;
    panel.UpdateUnlockItem();
    Press(*panel.modeBtn);
    EXPECT_TRUE(IsSeen(*panel.flipCardActivityBtn->Root()->GetComponent<Widget>()));
    EXPECT_THAT(Ui::Dump(), testing::Not(testing::HasSubstr("Config/")));
    constexpr int cards = 1;
    for (int times = 0; times < 2; times++) panel.ClickDropBtn(1);
    hand.Wait(0.1);
    Press(*panel.dropItem[cards].btn);
    EXPECT_TRUE(UIPanelManager::HasPanel("NewCardPackageNotification"));
}

TEST_F(LobbyTest, TheFirstStarWaitsForALostRunAndComesOnce) {
    constexpr int star = 2;
    user->isProloguesuccess = true;
    user->passCountConfigSet.insert("LongMapFirst-e");
    EXPECT_TRUE(Lessons::IsStarDue());
    Lessons::FindStar();
    hand.Wait(0.1);
    EXPECT_EQ(Balance(star), 1);
    user->starNum = 0;  // spent on a hero
    EXPECT_FALSE(Lessons::IsStarDue());
    server->Return();
    hand.Wait(0.1);
    EXPECT_EQ(Balance(star), 1);
}

TEST_F(LobbyTest, JoiningAFriendsChapterCostsTheUsualPrice) {
    user->strengthDataManager.curStrength = 16;
    std::string open;
    for (const char* chapter : {"", "1", "2", "3"})
        open += Utils::CheckCanEnterGame(GameType::LongMap, chapter, true) ? "+" : "-";
    EXPECT_EQ(open, "+++-");
}

TEST_F(LobbyTest, PacksOfRanksAreOfferedWhileThereAreAny) {
    auto isOffered = [&](int rank) { return OpenAt(rank).giftSubBtn->Owner()->IsActiveSelf(); };
    EXPECT_FALSE(isOffered(2));
    EXPECT_TRUE(isOffered(3));
    EXPECT_TRUE(isOffered(11));
    for (S2C_GiftPackData& pack : user->giftPackArray) pack.lavebuyNum = 0;
    EXPECT_FALSE(isOffered(3));
}

TEST_F(LobbyTest, TheBoardShowsOnlyNotices) {
    constexpr const char* board = "AnnouncementNotification";
    for (const char* broken : {"<html>", "[]", "{}", R"([{"btn": 1}])"}) {
        UIPanelManager::ShowPanel(board, broken);
        hand.Wait(0.5);
        EXPECT_FALSE(UIPanelManager::GetPanel(board)->IsShow()) << broken;
    }
    UIPanelManager::ShowPanel(board, R"([{"btn": "A", "title": "First", "content": "one"},
                                         {"btn": "B", "title": "Second", "content": "two"}])");
    hand.Key(Key::Enter);  // was meant for the panel before
    hand.Wait(0.5);
    hand.Look("board");
    EXPECT_THAT(Ui::Dump(), testing::HasSubstr("First"));
    for (Widget* widget : World::FindComponents<Widget>())
        if (widget->text == "B") hand.Press(*widget->ParentWidget());
    hand.Wait(0.2);
    EXPECT_THAT(Ui::Dump(), testing::HasSubstr("Second"));
}

TEST_F(LobbyTest, LongNoticesCanBeReadToTheirEnd) {
    std::string text;
    for (int i = 0; i < 60; i++) text += "another line of news\\n";
    UIPanelManager::ShowPanel("AnnouncementNotification",
                              R"([{"btn": "A", "title": "A", "content": ")" + text + R"(The end"}])");
    hand.Wait(0.5);
    const auto widgets = World::FindComponents<Widget>();
    const auto content =
        std::ranges::find_if(widgets, [](auto* one) { return one->text.ends_with("The end"); });
    ASSERT_NE(content, widgets.end());
    EXPECT_GT((*content)->PreferredHeight(), 1000);
    EXPECT_GE((*content)->Size().y, (*content)->PreferredHeight());
}

TEST_F(LobbyTest, NewsRunThroughTheMenuToo) {
    auto& panel = OpenAt(3);
    S2C_ServerSpeaker news;
    news.content = "Tonight at eight the town sleeps for an hour.";
    news.time = 1;
    Tell(*service.FindSession(Uid()), news);
    hand.Wait(2);
    hand.Look("lobby-news");
    EXPECT_TRUE(IsSeen(*panel.Owner()->GetComponentInChildren<SpeakerSubPanel>()->speakerText));
}

TEST_F(LobbyTest, AChestShowsWhatItHolds) {
    UIPanelManager::ShowPanel("ViewTreasureChestNotification", 200009, "");
    hand.Wait(0.6);
    hand.Look("chest");
    EXPECT_THAT(Ui::Dump(), testing::HasSubstr("x1"));
}

}  // namespace
