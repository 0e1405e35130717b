/*
 * Fills widgets that show progress, presses their buttons through the fixture's hand and checks
 * what comes back. SetUp writes two JSON layouts into a test folder, from which the first three
 * tests open panels of their own; the last two use panels of the game. Results arrive through
 * callbacks that append to a string or counter, through returned states, and through a dump of the
 * texts on screen.
 */
#include "engine/assets/Localisation.h"
#include "game/account/money/HeldRewards.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/config/tables/Texts.h"
#include "game/panels/kit/ChestBar.h"
#include "game/panels/kit/Costs.h"
#include "game/panels/kit/DayCell.h"
#include "game/panels/kit/FilterRows.h"
#include "game/panels/kit/RankList.h"
#include "game/panels/kit/RewardTrack.h"
#include "game/panels/kit/TaskRow.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

// Each string must match an "n" in the layout below, which is how a member finds its node.
class ProgressNotification : public BaseUIPanel {
public:
    Group<ChestBar> chests{*this, "chests"};
    Rows<TaskRow> task{*this, "task"};
    Rows<DayCell> day{*this, "day"};
    Costs cost{*this, "cost"};
};
const PanelClass<ProgressNotification> progress;

class LongNotification : public BaseUIPanel {
public:
    Group<RewardTrack> track{*this, "track"};
    Group<RankList> ranks{*this, "ranks"};
    SubPanel<FilterRows> filter{*this, "filter"};
};
const PanelClass<LongNotification> lists;

// There is one node each for task, day and cost, although the test fills four tasks, four days and
// two costs: the other rows are made from that node.
constexpr const char* rows = R"({"use": "^^Dialog.prefab", "parts": ["ProgressNotification"], "kids": [
 {"use": "^^Plate.prefab", "set": {"Image": {"rect": [20, 10, 1240, 700], "pin": [0.5, 0.5]}}, "kids": [
  {"n": "chests", "use": "^^ChestBar.prefab", "set": {"Box": {"rect": [20, 12, 700, 124]}}},
  {"parts": [["Box", {"pivot": [0, 1], "rect": [20, 160, 802, 300]}], "Flow"], "kids": [{"n": "task", "use": "^^TaskRow.prefab"}]},
  {"parts": [["Box", {"pivot": [0, 1], "rect": [20, 540, 802, 172]}], ["Flow", {"way": 1}]], "kids": [{"n": "day", "use": "^^DayCell.prefab"}]},
  {"parts": [["Box", {"pivot": [0, 1], "rect": [860, 470, 300, 172]}], ["Flow", {"way": 1}]], "kids": [{"n": "cost", "use": "^^Cost.prefab"}]}]}]})";

constexpr const char* longOnes = R"({"use": "^^Dialog.prefab", "parts": ["LongNotification"], "kids": [
 {"use": "^^Plate.prefab", "set": {"Image": {"rect": [0, 0, 1280, 720], "pin": [0.5, 0.5]}}, "kids": [
  {"n": "track", "use": "^^RewardTrack.prefab", "set": {"Box": {"rect": [20, 20, 800, 560]}}},
  {"n": "ranks", "use": "^^RankList.prefab", "set": {"Box": {"rect": [230, 130, 1036, 560]}}},
  {"n": "filter", "use": "^^FilterRows.prefab"}]}]})";

class KitProgressTest : public AccountFixture {
protected:
    void SetUp() override {
        AccountFixture::SetUp();
        if (const char* art = std::getenv("VOBRK_ART")) AssetPackage::Default().AddFolder(art);
        // The layouts have to be in place before a test opens a panel, since the panels are built
        // from them.
        files.Write("ui/ProgressNotification.prefab", rows);
        files.Write("ui/LongNotification.prefab", longOnes);
        AssetPackage::Default().AddFolder(files.path);
        Localisation::RefreshSources();
        // All three chests of the bar use treasure 12.
        LoadRows<NewTreasureConfig>({{{"ID", "12"}, {"ForUIType", "0;1"}, {"ForUINum", "50"}}});
        UIPanelManager::Init();
    }
    template <class Panel>
    Panel& Open() {
        UIPanelManager::ShowPanel<Panel>();
        hand.Wait(0.5);
        return *UIPanelManager::GetPanel<Panel>();
    }
    // The wait lets earlier changes take effect first. The result is false for a button that takes
    // no press, like that of a task already claimed.
    bool Press(SceneObject* button) {
        hand.Wait(0.5);
        return hand.Press(*button->GetComponent<Widget>());
    }
    TestFolder files;
};

TEST_F(KitProgressTest, OnlyWhatIsReadyIsClaimed) {
    using enum RewardState;
    auto& panel = Open<ProgressNotification>();
    std::string claimed;
    panel.chests->onClaim = [&](int index) { claimed += Text("chest {0} ", index); };
    // With 55 points the marks 20 and 50 are reached. Only two states are given for three chests,
    // and the third, at 100, must count as not ready.
    panel.chests->Show(55, {20, 50, 100}, {Taken, Ready}, {12, 12, 12});
    for (int i = 0; i < 3; i++) {
        EXPECT_TRUE(Press(panel.chests->chest[i].goodsItem.Object()));
        UIPanelManager::HidePanel("ViewTreasureChestNotification");  // of one that isn't ready
    }
    EXPECT_EQ(std::exchange(claimed, ""), "chest 1 ");

    std::vector<S2C_DailyTaskData> tasks(4);
    for (int i = 0; i < 4; i++) tasks[i].taskId = i;
    // Task 0 is taken, 1 is unfinished, 2 and 3 are ready. Sorting puts ready tasks first and
    // taken ones last: 2, 3, 1, 0.
    tasks[0].isFinish = tasks[0].isReceive = tasks[2].isFinish = tasks[3].isFinish = true;
    SortByState(tasks);
    // The id is captured by value because the callback runs at a later press, long after the
    // reference passed to this function.
    panel.task.Fill(tasks, [&](TaskRow& row, const S2C_DailyTaskData& task, int) {
        row.Show(
            "击败怪物", 5 * task.taskId, 10, StateOf(task), [&] { claimed += "go "; },
            [&claimed, id = task.taskId] { claimed += Text("task {0} ", id); });
        row.reward.Show({{0, "", 50}, {1, "", 200}});
        row.gainText->text = "+20";
    });
    EXPECT_TRUE(Press(panel.task[0].getBtn.Object()));
    EXPECT_TRUE(Press(panel.task[2].gotoBtn.Object()));
    EXPECT_FALSE(Press(panel.task[3].getBtn.Object()));
    EXPECT_EQ(claimed, "task 2 go ");

    std::vector<RewardState> states;
    // Two days are taken already and day 4 isn't reached, so day 3 is the only one Ready.
    panel.day.Fill(std::vector{1, 2, 3, 4}, [&](DayCell& cell, int day, int) {
        states.push_back(cell.Show(day, {{0, "", 50}}, 2, day < 4));
    });
    EXPECT_THAT(states, testing::ElementsAre(Taken, Taken, Ready, Short));

    // Exactly 30 diamonds suffice for type 0, but type 1 still lacks its 5. IsEnough reads the
    // account at each call, so its answer changes without another Show.
    user->diamond = 30;
    panel.cost.Show({{0, 30}, {1, 5}});
    EXPECT_FALSE(panel.cost.IsEnough());
    user->newYearMoney = 5;
    EXPECT_TRUE(panel.cost.IsEnough());
    hand.Look("progress");
}

TEST_F(KitProgressTest, ATrackStartsAtTheFirstReadyReward) {
    auto& panel = Open<LongNotification>();
    panel.ranks->SetActive(false);
    std::vector<TrackLevel> levels;
    // Level numbers start at 1, so levels[199] is level 200, just below the player's 201.
    for (int i = 1; i <= 300; i++) levels.push_back({i, {{0, "", i}}, {{4, "", 5}, {1, "", 9}}});
    levels[199].freeState = RewardState::Ready;
    levels[199].isBig = true;
    std::string claimed;
    panel.track->onClaim = [&](int level, bool isPaid) { claimed += Text("{0} {1} ", level, isPaid); };
    panel.track->Show({.level = 201, .exp = 30, .expOfLevel = 100}, levels);
    hand.Wait(0.5);
    hand.Look("track");
    // The test hasn't scrolled, so finding this column shows that the track opened near the ready
    // level.
    auto* column = panel.track->levels.Shown(199);
    ASSERT_TRUE(column);
    EXPECT_TRUE(Press(column->freeItem[0].Root()));
    // The paid side takes the press too, but claims nothing because only freeState was made Ready.
    EXPECT_TRUE(Press(column->paidItem[0].Root()));
    EXPECT_EQ(claimed, "200 false ");
    // Equal type and name are added up: 5 and 7 become 12 in the first place. A and B of type 7
    // stay apart, which leaves four entries.
    const auto sums = SumOf({{0, "", 5}, {1, "", 2}, {0, "", 7}, {7, "A"}, {7, "B"}});
    EXPECT_EQ(sums.size(), 4u);
    EXPECT_EQ(sums[0].num, 12);
}

TEST_F(KitProgressTest, RankingsShowTheNamesOfTeams) {
    auto& panel = Open<LongNotification>();
    panel.track->SetActive(false);
    std::vector<RankEntry> entries;
    for (int i = 1; i <= 100; i++)
        entries.push_back({i, RankPlayers("Bowman|Scat", "安|<b>红|丙"), "25层", "12:05"});
    // Three names with two heroes still make three players, so the names decide the count.
    EXPECT_EQ(entries[0].players.size(), 3u);
    EXPECT_TRUE(RankPlayers("", "").empty());
    panel.ranks->Show(entries, RankEntry{0, RankPlayers("Old", "我"), "3层"});
    hand.Wait(0.5);
    hand.Look("ranks");
    EXPECT_NE(Ui::Dump().find("＜b>"), std::string::npos);  // marks in a name are shown as text
    // The name goes where {0} stands. Only the name has its marks replaced, so the colour tag of
    // the frame keeps working while <b> is shown as text.
    PlayerHeadFrameConfig::LoadInstance("ruby$$0$$$1$<color=red>{0}</color>$");
    panel.ranks->Show({{1, RankPlayers("Old|Scat", "丁|<b>", "", "ruby|ruby")}}, {});
    hand.Wait(0.5);
    EXPECT_NE(Ui::Dump().find("<color=red>丁</color>"), std::string::npos);
    EXPECT_NE(Ui::Dump().find("<color=red>＜b></color>"), std::string::npos);
    panel.ranks->Show({}, {});
    hand.Wait(0.5);
    EXPECT_NE(Ui::Dump().find("还没有人上榜"), std::string::npos);

    panel.filter->Show();
    panel.filter->Set({{"稀有度", {"全部", "传说"}}, {"排序", {"等级", "名字"}}});
    int changes = 0;
    // Attached after Set, so only presses are counted: one for the choice and one for the reset,
    // which reports once for both questions.
    panel.filter->onChange = [&] { changes++; };
    hand.Wait(0.5);
    hand.Look("filter");
    EXPECT_TRUE(Press(panel.filter->question[1].choice[1].Root()));
    EXPECT_EQ(panel.filter->Chosen(0), 0);
    EXPECT_EQ(panel.filter->Chosen(1), 1);
    EXPECT_TRUE(Press(panel.filter->resetBtn.Object()));
    EXPECT_EQ(panel.filter->Chosen(1), 0);
    EXPECT_EQ(changes, 2);
}

TEST_F(KitProgressTest, WinningsWaitForTheirAnimation) {
    S2C_OpenBoxCustom won;
    won.rtCode = 2001;
    // Each message adds 50 of type 0 and takes 10 of type 1. After two, the account has 100 and 80
    // at once; only the panel waits for End.
    won.typeArray = std::vector<int>{0, 1};
    won.numArray = std::vector<int>{50, -10};
    user->newYearMoney = 100;
    LoadRows<MaterialConfig>({{{"ID", "0"}}, {{"ID", "1"}}});
    auto isShown = [&] {
        hand.Wait(1);
        return UIPanelManager::HasPanel("NewOpenGetItemsNotification");
    };
    HeldRewards::Begin();
    Receive(won);
    Receive(won);  // before the first has been shown
    EXPECT_EQ(user->diamond, 100);
    EXPECT_EQ(user->newYearMoney, 80);
    EXPECT_FALSE(isShown());
    HeldRewards::End();
    EXPECT_TRUE(isShown());
    EXPECT_EQ(user->diamond, 100) << "what the account has isn't given again";
}

TEST_F(KitProgressTest, RulesFollowOneAnother) {
    LoadRows<CommonRuleConfig>({{{"ID", "A"},
                                 {"Title_TxLocalize", "甲"},
                                 {"ContentTitleArray_TxLocalize", "一;二;三"},
                                 {"DetailRuleArray_TxLocalize", "细则;细则;细则"}},
                                {{"ID", "B"},
                                 {"Title_TxLocalize", "乙"},
                                 {"ContentTitleArray_TxLocalize", "一"},
                                 {"DetailRuleArray_TxLocalize", "只此一条"}}});
    UIPanelManager::ShowCommonRule("A");
    hand.Wait(0.5);
    hand.Look("rules");
    EXPECT_NE(Ui::Dump().find("三"), std::string::npos);
    UIPanelManager::ShowCommonRule("B");
    hand.Wait(0.5);
    // This character stands only in a title of rule A, so finding it now would mean that a section
    // of A was left behind.
    EXPECT_EQ(Ui::Dump().find("三"), std::string::npos);
    EXPECT_NE(Ui::Dump().find("只此一条"), std::string::npos);
}

}  // namespace
