#include <climits>

#include "game/account/SeasonPasses.h"
#include "game/config/GameType.h"
#include "game/config/tables/Seasons.h"
#include "game/core/TextUtils.h"
#include "game/panels/season/SeasonBattlePassPanel.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "tests/every_panel/SeasonWindow.h"
#include "tests/service/HasBegun.h"

using namespace vobrk;

namespace {

using Window = SeasonAdventureNotification;

// The season, from its panel to the account, with the service behind it.
struct SeasonTest : SeasonWindow {
    static constexpr int crystal = 4, voucher = 39, adventure = 100001, leaders = 30003;

    void Enter() {
        service.isEverythingOpen = true;
        constexpr int64_t season = 1'797'199'200'000, day = 86'400'000;
        ahead = season + 13 * day - Clock::UnixMilliseconds();  // its second pass is current
        ServedTest::Enter();
        service.accounts.Spend(Uid(), crystal, Balance(crystal));
        Give(crystal, 500);
    }
    void Play(std::vector<std::pair<int, int>> counted) {
        C2S_Count run;
        run.roomId = "season " + std::to_string(++runs);
        run.gameType = GameType::SeasonAdventure;
        run.rewardMulArray = {5, 1, 0, 0};
        for (auto [task, num] : counted) {
            C2S_DailyTask& one = run.dailyTask.emplace_back();
            one.taskId = task;
            one.num = num;
        }
        HasBegun(service, run, {Uid()});
        Send(run);
        hand.Wait(0.2);
    }
    static Widget* Find(std::string_view name) {
        for (Widget* widget : World::FindComponents<Widget>())
            if (widget->Owner()->name == name && Ui::CenterOf(*widget)) return widget;
        throw std::runtime_error(std::string(name) + " isn't shown");
    }
    int runs = 0;
};

TEST_F(SeasonTest, RulesOpenOnThePagesThatHaveSome) {
    Enter();
    auto& window = OpenBehindStory(0);
    int helps = 0;
    for (int page : {Window::Enter, Window::Pass, Window::Tasks, Window::Privilege, Window::Team,
                     Window::Shop, Window::TreasureBox}) {
        window.GotoTargetPanel(page);
        hand.Wait(0.3);
        if (page == Window::Privilege) hand.Look("season-card");
        if (!hand.Press(*window.ruleBtn)) continue;
        helps++;
        hand.Wait(0.3);
        UIPanelManager::HidePanel("CommonRuleNotification");
        hand.Wait(0.3);
    }
    EXPECT_EQ(helps, 5);
    EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(SeasonTest, TalentsOpenOverThePage) {
    Enter();
    auto& window = OpenBehindStory(Window::Enter);
    const auto widgets = World::FindComponents<Widget>();
    const auto tab = std::ranges::find(widgets, "天赋", [](Widget* widget) { return widget->text; });
    ASSERT_NE(tab, widgets.end());
    Press(*(*tab)->ParentWidget());
    EXPECT_TRUE(UIPanelManager::HasPanel("SeasonTalentNotification"));
    EXPECT_EQ(window.pages.Opened(), Window::Enter);
}

TEST_F(SeasonTest, TasksRaiseThePassWhoseRewardsComeOnce) {
    Enter();
    Play({{adventure, 1}, {leaders, 10}});
    auto& window = OpenBehindStory(0);
    hand.Look("season-enter");
    window.GotoTargetPanel(Window::Tasks);
    hand.Wait(0.5);
    hand.Look("season-tasks");
    user->seasonAdventureData.seasonLevel = 30;  // which is full
    Press(*Find("getBtn"));
    EXPECT_THAT(Ui::Dump(), testing::HasSubstr(Utils::FormatTerm("获得经验值", 300)));
    CloseRewards();
    Press(*Find("weeklyTab"));
    hand.Look("season-tasks-week");
    Press(*Find("getBtn"));
    CloseRewards();
    hand.Look("season-tasks-claimed");
    window.GotoTargetPanel(Window::Pass);
    hand.Wait(1);
    auto& page = *window.pages.Get<SeasonBattlePassPanel>(Window::Pass);
    hand.Look("season-pass");
    EXPECT_EQ(page.track->levelText->text, "1");
    EXPECT_EQ(page.track->expText->text, "800/1000");
    const int before = Balance(crystal);
    Press(*page.track->allGetBtn);
    CloseRewards();
    EXPECT_EQ(Balance(crystal), before + 3);
    EXPECT_FALSE(page.track->allGetBtn->Owner()->IsActive());
}

TEST_F(SeasonTest, TellsItsStoryOnceAndLeadsOnByTaps) {
    Enter();
    Open<Window>(0);
    for (int i = 0; i < 5; i++) {
        hand.Wait(1);
        if (i == 0) hand.Look("season-story");
        Press(*Find("mask"));
    }
    EXPECT_FALSE(UIPanelManager::GetPanel("SeasonStoryNotification")->IsShow());
    UIPanelManager::GetPanel<Window>()->OnCloseBtnClick();
    hand.Wait(0.5);
    Open<Window>(0);
    EXPECT_FALSE(UIPanelManager::GetPanel("SeasonStoryNotification")->IsShow());

    UIPanelManager::GetPanel<Window>()->OnCloseBtnClick();
    ahead += int64_t{28} * 86'400'000;  // the next season
    server->Return();
    hand.Wait(0.5);
    Open<Window>(0);
    EXPECT_TRUE(UIPanelManager::GetPanel("SeasonStoryNotification")->IsShow());
}

TEST_F(SeasonTest, ALostAnswerAboutAPassDoesntMixUpTheNext) {
    Enter();
    const auto& passes = SeasonConfig::Instance->Get(user->seasonAdventureData.seasonId)->BattlePassID;
    Send(SeasonPasses::BuyLevels(passes.at(0), 2));
    hand.Wait(0.2);
    server->lateFrames = INT_MAX;
    SeasonPasses::Ask(passes.at(1));
    hand.Wait(0.2);
    LoseLine();
    hand.Wait(0.2);
    SeasonPasses::Ask(passes.at(0));
    hand.Wait(0.2);
    const auto& told = user->seasonAdventureData.battlePassData;
    EXPECT_EQ(told.at(0).battlePassLevel, 2);
    EXPECT_EQ(told.at(1).battlePassLevel, 0);
}

TEST_F(SeasonTest, PassesAndLevelsAreSold) {
    Enter();
    Give(voucher, 100);
    auto& window = OpenBehindStory(Window::Pass);
    auto& page = *window.pages.Get<SeasonBattlePassPanel>(Window::Pass);
    Press(page.battlePassItem[0]);
    hand.Look("season-pass-over");
    Press(*page.buyLevelBtn);
    Press(*Find("plusTenBtn"));
    Press(*Find("minusOneBtn"));
    hand.Look("season-levels");
    Press(*Find("buyBtn"));
    EXPECT_EQ(Balance(crystal), 500 - 9 * 40);
    EXPECT_EQ(page.track->levelText->text, "9");
    Press(*page.upgradeBattlePassBtn);
    hand.Look("season-advance");
    Press(*Find("buyBtn"));
    Agree();
    CloseRewards();
    EXPECT_FALSE(page.upgradeBattlePassBtn->Owner()->IsActive());
    Press(*page.track->allGetBtn);
    hand.Look("season-pass-won");
    constexpr int forFaces = 2 * 20;  // for faces that the account already has
    EXPECT_EQ(Balance(crystal), 500 - 9 * 40 + 10 + 8 * (3 + 5) + forFaces);
    CloseRewards();
    page.track->levels->GoTo(9);
    hand.Wait(0.2);
    hand.Look("season-pass-end");
    EXPECT_THAT(Ui::Dump(), testing::HasSubstr("赛季皮肤"));
}

}  // namespace
