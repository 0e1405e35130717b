#include "game/account/TaskWays.h"

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "game/config/tables/PlayerLevels.h"
#include "game/config/tables/Tasks.h"
#include "game/protocol/messages/SideBattleMessages.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

std::string seen;

struct GameStartNotification : BaseUIPanel {
    void ClickWeeklyBtn() { seen += "weekly "; }
};
struct FactorBackpackNotification : BaseUIPanel {
    void ShowWithParams(int page) { seen += Text("factors {0} ", page); }
};
struct NewCharacterNotification : BaseUIPanel {
    void ShowWithParams(std::shared_ptr<MyRoleData> role, bool, int tab, std::function<void()>) {
        seen += Text("{0} {1} ", role->role, tab);
    }
};
// Their layouts have it.
struct MoneyUI : Component {
    void ReadFields(FieldReader& reader) override { reader.Read("moneyType", moneyType); }
    int moneyType = 0;
};
const Kinds<Component>::Of<MoneyUI> money;
const PanelClass<GameStartNotification> modes(
    {}, {{"ClickWeeklyBtn", MethodOf<GameStartNotification>(&GameStartNotification::ClickWeeklyBtn)}});
const PanelClass<FactorBackpackNotification> factors;
const PanelClass<NewCharacterNotification> heroes;

class TaskWaysTest : public AccountFixture {
protected:
    static std::string OfTask(int checkType, int id = 1) {
        DailyTaskConfigRow row{};
        row.ID = id;
        row.CheckType = checkType;
        UIUtils::DailyTaskConfigGoto(row);
        return std::exchange(seen, "");
    }
    static std::string OfRank(int checkType, std::vector<int> modes = {}) {
        NewHunterItemConfigRow row{};
        row.CheckType = checkType;
        row.TotalGameType = std::move(modes);
        UIUtils::NewHunterItemConfigGoto(row);
        return std::exchange(seen, "");
    }
};

TEST_F(TaskWaysTest, LeadToWhereATaskCanBeDone) {
    user->roleDataArray.resize(2);
    user->roleDataArray[1].role = "Bowman";
    EXPECT_EQ(OfTask(2), "");  // the chosen hero isn't among them
    user->userChooseHero = "Bowman";
    EXPECT_EQ(OfTask(2), "Bowman 0 ");
    EXPECT_EQ(OfRank(2), "Bowman 1 ");
    EXPECT_EQ(OfTask(3), "factors 0 ");
    EXPECT_EQ(OfTask(3, 10003), "factors 3 ");
    EXPECT_EQ(OfRank(0, {1000}), "weekly ");
    EXPECT_EQ(OfRank(0, {1000, 99}), "");
    EXPECT_EQ(OfTask(-1) + OfTask(14), "");
    EXPECT_TRUE(peer->Sent<C2S_EchoDream>().empty());
    OfTask(13);
    EXPECT_EQ(peer->Sent<C2S_EchoDream>().size(), 1);
}

TEST_F(TaskWaysTest, ListsOfEventsSayWhetherTheyLedAway) {
    using enum UIUtils::TaskList;
    user->userChooseHero = "Bowman";
    user->roleDataArray.resize(1);
    user->roleDataArray[0].role = "Bowman";
    EXPECT_TRUE(UIUtils::GoToTask(Season, 2));
    EXPECT_TRUE(UIUtils::GoToTask(ReturnTasks, 20));
    EXPECT_EQ(std::exchange(seen, ""), "Bowman 0 weekly ");
    constexpr int deepDark = 17, battlefield = 18, season = 21;
    EXPECT_FALSE(UIUtils::GoToTask(ReturnGuide, deepDark));  // the rank is too low
    user->unlockItemSet.insert(UnlockItem::EndlessMap);
    EXPECT_TRUE(UIUtils::GoToTask(ReturnGuide, deepDark));
    EXPECT_FALSE(UIUtils::GoToTask(Season, battlefield));
    EXPECT_FALSE(UIUtils::GoToTask(Season, season));  // a page of the same panel
    EXPECT_TRUE(UIUtils::GoToTask(ReturnGuide, season));
}

}  // namespace
