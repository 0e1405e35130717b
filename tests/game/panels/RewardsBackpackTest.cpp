/*
 * Tests the backpack's view of reward boxes, both those that expire and those that stay. The
 * account gets a fixed time, the server's messages are made by hand, and the numbers on the boxes
 * are read back as one string. Open must come before anything that uses view.
 */
#include "engine/base/Clock.h"
#include "game/core/SceneName.h"
#include "game/panels/backpack/EpitaphSpaceView.h"
#include "game/protocol/messages/ShopMessages.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;
using testing::IsEmpty;

namespace {

constexpr int chest = 2201, meteor = 2202;  // the chest lasts, the meteor expires

struct RewardsBackpackTest : AccountFixture {
    void SetUp() override {
        AccountFixture::SetUp();
        if (const char* art = std::getenv("VOBRK_ART")) AssetPackage::Default().AddFolder(art);
        SceneName::AfterSceneUnloaded("Lobby");  // the account's clock runs only there
        user->activityTime.SetCurLoginTime(now);
        hand.Wait(0.1);
    }
    void Open() {
        UIPanelManager::ShowPanel("RewardsBackpackNotification");
        hand.Wait(0.4);
        view = &dynamic_cast<EpitaphSpaceView&>(*UIPanelManager::GetPanel("EpitaphSpaceView"));
    }
    void Press(const char* name) {
        EXPECT_TRUE(hand.Press(*World::Find(name)->GetComponent<Widget>())) << name;
    }
    // Days may be fractions, or negative for a box that has already expired; they become whole
    // seconds after now.
    void Tell(const std::vector<double>& daysLeft) {
        S2C_RefreshLimitedInfoData held;
        for (double days : daysLeft) {
            S2C_LimitedInfoData& one = held.limitedInfoData.emplace_back();
            one.type = meteor;
            one.limitedTime = now + static_cast<int64_t>(days * 86400);
        }
        Receive(held);
    }
    // An empty box adds just its space, so the spaces at the end of the expected strings stand for
    // the empty boxes.
    std::string Counts() {
        std::string all;
        for (int i = 0; i < view->ItemBoxes.Count(); i++) all += view->ItemBoxes[i].num->text + " ";
        return all;
    }

    Clock::Lead clock;
    static constexpr int64_t now = 1'700'000'000;
    EpitaphSpaceView* view = nullptr;
};

TEST_F(RewardsBackpackTest, BoxesThatExpireAreGroupedByTheDaysLeft) {
    Open();
    EXPECT_EQ(peer->Sent<C2S_RequestLimitedInfoData>().size(), 1u);
    EXPECT_FALSE(view->haveItemPanel.Object()->IsActive());
    hand.Look("boxes-none");
    // Whole days left make the groups: 0.5 alone, 1.7 with 1.5003, and 8 alone. The box at -1 is
    // left out, which makes four.
    Tell({1.7, 8, 0.5, 1.5003, -1});
    EXPECT_EQ(Counts(), "x1 x2 x1          ");
    EXPECT_EQ(view->itemNumTxt->text, "道具数量：4");
    hand.Wait(0.2);
    hand.Look("boxes");
    EXPECT_TRUE(hand.Press(*view->ItemBoxes[1].Root()->GetComponent<Widget>()));
    // The group shows its earliest end. 1.5003 days are 1 day, 12 hours and 25 seconds, and those
    // seconds keep the minute from changing while the test runs.
    EXPECT_EQ(view->limitTimeTxt->text, "剩余时间：1天12时0分");
    Press("collapseBtn");
    EXPECT_EQ(Counts(), "x4            ");
    Press("allBtn");

    // A day later the box with 0.5 days is gone, though still selected. Opening is refused, and
    // after the wait both the count and the selection drop to 3.
    user->activityTime.SetCurLoginTime(now + 86400);  // the first one has expired meanwhile
    hand.Wait(0.1);
    Press("openBtn");
    hand.Wait(0.2);
    EXPECT_NE(Ui::Dump().find("当前选中的物品已过期"), std::string::npos);
    hand.Wait(30);
    EXPECT_EQ(Counts(), "x3            ");
    EXPECT_EQ(view->selectNumTxt.Value(), 3);
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(RewardsBackpackTest, OtherBoxesStayUntilTheyAreOpened) {
    // Only the chest belongs in this tab: neither the meteor, which expires, nor material 100 may
    // appear.
    user->materialDic = {{chest, 3}, {meteor, 1}, {100, 7}};
    Open();
    Press("foreverItemBoxBtn");
    EXPECT_EQ(Counts(), "x3            ");
    EXPECT_FALSE(World::Find("collapseBtn"));
    Press("allBtn");
    EXPECT_EQ(view->selectNumTxt.Value(), 3);
    hand.Look("boxes-kept");

    S2C_OpenBox opened;
    opened.rtCode = 2001;
    // The three arrays run in parallel: three chests are taken and 80 of type 4 are given, which
    // leaves no boxes.
    opened.typeArray = std::vector{chest, 4};
    opened.configArray = std::vector<BaseProtocol::String>{"", ""};
    opened.numArray = std::vector{-3, 80};
    Receive(opened);
    EXPECT_EQ(view->itemNumTxt->text, "道具数量：0");
    EXPECT_THAT(errors, IsEmpty());
}

}  // namespace
