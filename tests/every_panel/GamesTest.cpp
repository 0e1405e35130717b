#include "game/account/Send.h"
#include "game/account/money/Money.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/protocol/messages/WeeklyActivityMessages.h"
#include "service/kit/Periods.h"
#include "tests/Ids.h"
#include "tests/every_panel/ServedTest.h"

using namespace vobrk;

namespace {

// The small games on their pages of the hub, each in its week.
struct GamesTest : ServedTest {
    void EnterInWeek(int week) {
        constexpr int day = 86400, weeks = 4;
        while (Periods::Of(Periods::Weekly, Clock::UnixMilliseconds()) % weeks != week - 1)
            Clock::Advance(day);
        service.isEverythingOpen = true;
        Enter();
    }
    void OpenHub(int page) {
        UIPanelManager::ShowPanel("HuntingActivityNotification", page, 0);
        hand.Wait(0.6);
    }
    // The visible element with this name.
    static Widget* Find(std::string_view name) {
        for (Widget* widget : World::FindComponents<Widget>())
            if (widget->Owner()->name == name && Ui::CenterOf(*widget)) return widget;
        return nullptr;
    }
    void Press(std::string_view name) {
        Widget* widget = Find(name);
        ASSERT_NE(widget, nullptr) << name;
        EXPECT_TRUE(hand.Press(*widget)) << name;
    }
};

struct FlipCardsTest : GamesTest {
    void SetUp() override {
        GamesTest::SetUp();
        EnterInWeek(2);
        service.Step([&] { Goods::Pay(service, Uid(), oil, Balance(oil)); });
        Give(oil, 57);
        Send(C2S_ActivityFlipCardInfo());
        hand.Wait(0.2);
    }
    int Turned() const {
        return static_cast<int>(std::ranges::count(user->activityFlipCardInfo.cardStatus, 1));
    }
};

TEST_F(FlipCardsTest, APageIsTurnedAndItsPrizeTaken) {
    OpenHub(28);
    hand.Look("flip");
    const int before = Balance(fluorite) + Balance(diamond);
    Press("oneBtn");
    hand.Wait(0.3);
    hand.Look("flip-turning");
    EXPECT_EQ(Turned(), 1);
    EXPECT_EQ(user->activityFlipCardInfo.flipIndexArray.size(), 1u);
    EXPECT_EQ(Utils::GetMoneyNum(oil), 56);
    Press("oneBtn");  // too early: nothing is asked
    hand.Wait(1.5);
    EXPECT_EQ(Turned(), 1);
    hand.Look("flip-won");
    CloseRewards();
    for (int i = 0; i < 3; i++) {
        Press("threeBtn");
        hand.Wait(1.5);
        CloseRewards();
    }
    EXPECT_EQ(Turned(), 16);
    hand.Look("flip-whole");
    EXPECT_EQ(Balance(oil), 57 - 16);
    EXPECT_GT(Balance(fluorite) + Balance(diamond), before);
    Press("jumpBtn");
    hand.Wait(1);
    hand.Look("flip-next");
    CloseRewards();
    EXPECT_EQ(user->activityFlipCardInfo.curPage, 1);
    EXPECT_EQ(Turned(), 0);
    for (int material : {oil, fluorite, diamond, 2303, 40})
        EXPECT_EQ(Utils::GetMoneyNum(material), Balance(material)) << material;
    Press("lookBtn");
    hand.Wait(0.8);
    hand.Look("flip-prizes");
    UIPanelManager::HidePanel("ActivityFlipCardRewardDetail");
    hand.Wait(0.5);
    EXPECT_EQ(user->activityFlipCardInfo.giftpackData.size(), 2u);
    for (Widget* tab : World::FindComponents<Widget>())
        if (tab->text == "礼包" && Ui::CenterOf(*tab)) hand.Press(*tab->ParentWidget());
    hand.Wait(0.5);
    EXPECT_NE(Find("giftNameText"), nullptr);
    hand.Look("flip-packs");
}

TEST_F(FlipCardsTest, LeavingWhileCardsTurnStillBringsTheirPrizes) {
    OpenHub(28);
    Press("threeBtn");
    hand.Wait(0.2);
    UIPanelManager::HidePanel("HuntingActivityNotification");
    hand.Wait(1);
    EXPECT_EQ(Turned(), 5);
    for (int material : {oil, fluorite, diamond, 2303, 40})
        EXPECT_EQ(Utils::GetMoneyNum(material), Balance(material)) << material;
}

// The panel asks as soon as its countdown ends, before the service reports the new day.
TEST_F(FlipCardsTest, NothingTurnsOnceTheyAreOver) {
    OpenHub(28);
    ahead += 7 * int64_t{86'400'000};
    Send(C2S_ActivityFlipCardInfo());
    hand.Wait(0.2);
    EXPECT_EQ(user->activityFlipCardInfo.season, 0);
    for (const char* button : {"oneBtn", "threeBtn", "jumpBtn"}) {
        if (Widget* shown = Find(button)) hand.Press(*shown);
        EXPECT_EQ(Find(button), nullptr) << button;
    }
}

TEST_F(GamesTest, TwentyDrawsBringPrizesAndTheCake) {
    constexpr int ticket = 2347, candy = 1243, crystal = 4;
    EnterInWeek(3);
    const int tickets = Balance(ticket);
    OpenHub(11);
    hand.Look("cake");
    Press("oneBtn");
    hand.Wait(0.5);
    Agree();
    for (const char* moment : {"cake-1", "cake-2", "cake-3"}) {
        hand.Wait(0.5);
        hand.Look(moment);
    }
    EXPECT_EQ(user->anniversaryInfoData.anniversaryCakeInfoData.curNum, 1);
    for (int i = 0; i < 4; i++) {
        Press("drawBtn");
        hand.Wait(0.5);
        Agree();
        hand.Wait(2);
    }
    hand.Look("cake-five");
    UIPanelManager::HidePanel("AnniversaryRewardAnimNotification");
    hand.Wait(0.5);
    EXPECT_EQ(Balance(ticket), tickets - 21);
    hand.Look("cake-full");
    const int crystals = Balance(crystal);
    Press("cakeBtn");
    hand.Wait(1);
    hand.Look("cake-taken");
    EXPECT_EQ(Balance(crystal), crystals + 20);  // the account already has its skin
    EXPECT_EQ(user->anniversaryInfoData.anniversaryCakeInfoData.curNum, 1);
    for (int material : {ticket, candy, crystal, 40})
        EXPECT_EQ(Utils::GetMoneyNum(material), Balance(material)) << material;
}

TEST_F(GamesTest, WholePicturesOpenTheNextOneAndCanBeLookedAtAgain) {
    constexpr int cards = 25;
    EnterInWeek(4);
    const int before = Balance(oil), stones = Balance(fluorite);
    OpenHub(21);
    hand.Look("picture");
    const S2C_WeeklyCardTurnInfo& state = user->weeklyCardTurnInfo;
    for (int card = 0; card < cards; card++) {
        std::vector<Widget*> covers;
        for (Widget* widget : World::FindComponents<Widget>())
            if (widget->Owner()->name == "Mask" && Ui::CenterOf(*widget)) covers.push_back(widget);
        ASSERT_EQ(std::ssize(covers), cards - card);
        EXPECT_TRUE(hand.Press(*covers[0]));
        hand.Wait(card == 4 ? 0.25 : 1);
        if (card == 4) hand.Look("picture-turning"), hand.Wait(1);
        if (card == 4) hand.Look("picture-won");
        CloseRewards();
    }
    EXPECT_EQ(Balance(oil), before - cards);
    EXPECT_EQ(Balance(fluorite), stones + 200);
    hand.Look("picture-whole");
    auto entry = [](int place) {
        std::vector<Widget*> entries;
        for (Widget* widget : World::FindComponents<Widget>())
            if (widget->Owner()->name == "mapBoxItem(Clone)" && Ui::CenterOf(*widget))
                entries.push_back(widget);
        std::ranges::sort(entries, {}, [](Widget* one) { return -Ui::CenterOf(*one)->y; });
        return entries.at(static_cast<size_t>(place));
    };
    hand.Press(*entry(2));  // still locked
    hand.Wait(0.3);
    EXPECT_EQ(state.curPage, 0);
    hand.Press(*entry(1));
    hand.Wait(0.3);
    EXPECT_EQ(state.curPage, 1);
    hand.Press(*entry(0));
    hand.Wait(3);
    hand.Look("picture-again");
    EXPECT_EQ(state.curPage, 1);
    for (int material : {oil, fluorite, 40})
        EXPECT_EQ(Utils::GetMoneyNum(material), Balance(material)) << material;
}

}  // namespace
