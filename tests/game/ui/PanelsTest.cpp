/*
 * Tests the panel framework with small panels declared here: opening by name with loose
 * parameters, events and server replies, pages within panels, tabs, long lists and the change of
 * scenes. Many of the panels write short words into one shared text as things happen to them; a
 * test acts, takes the text with Seen and compares it, which checks the order of the calls as
 * well. The PanelClass constants make the panels known by name while the program starts, before
 * any test runs.
 */
#include <gtest/gtest.h>

#include "engine/ui/Hand.h"
#include "engine/ui/RecyclingRows.h"
#include "engine/view/Input.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"
#include "game/core/EventDispatcher.h"
#include "game/online/Hashtable.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "game/ui/BaseFullViewNotification.h"
#include "game/ui/SubPanel.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"
#include "tests/game/PanelWalk.h"

using namespace vobrk;

namespace {

// Global, because the panels are made by the manager and know nothing of the fixture; SetUp
// empties it for each test.
std::string seen;

class GreetingNotification : public BaseUIPanel {
public:
    EL(Button, closeBtn);
    EL(Label, greetingText);
    // Called with the values given to ShowPanel. The text is set before Show, so the panel doesn't
    // appear with an old one.
    void ShowWithParams(const std::string& name, int times) {
        greetingText->text = name + std::to_string(times);
        Show();
    }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        AddListener("TestEvent", On(this, &GreetingNotification::OnTestEvent));
        // Heard only while the panel is shown, whereas the one below is heard for as long as the
        // panel exists, even hidden.
        OnReply<S2C_SubmitInviteCode>([](auto&) { seen += "reply "; });
        OnReplyAlways<S2C_SubmitInviteCode>([](auto&) { seen += "always "; });
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        seen += "show ";
    }
    void OnHide() override { seen += "hide "; }

private:
    void OnTestEvent() { seen += "event "; }
};

class LettersPage : public BaseSubPanel {
public:
    EL(Label, lettersText);
    // Counts the timer's ticks, which shows whether the page still works while nobody sees it.
    int looks = 0;

protected:
    void Awake() override {
        BaseSubPanel::Awake();
        lettersText->text = "没有信件";
        Every(0.1, [this] { looks++; });
        OnReply<S2C_SubmitInviteCode>([](auto&) { seen += "reply "; });
    }
    void OnShow() override {
        BaseSubPanel::OnShow();
        seen += "show ";
    }
    void OnHide() override { seen += "hide "; }
};
// Registered as a component and not as a panel, since it lives inside another panel and isn't
// opened by name.
const Kinds<Component>::Of<LettersPage> lettersPage;

class DeskNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;
    EL(Label, titleText);
    EL(Button, closeBtn);
    EL(Button, sendBtn);
    SubPanel<LettersPage> lettersPage{*this, "lettersPage"};

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        titleText->text = "书桌";
        // The page is shown while the desk is still being made. It must tell "show " once, when
        // the desk itself comes up, and not already here.
        lettersPage->Show();
    }
};
const PanelClass<DeskNotification> desk;

class BadgeNotification : public BaseUIPanel {
public:
    // A panel of the HUD lets presses through to what lies behind it.
    static constexpr auto Frame = Hud;
    EL(Button, badgeBtn);
};
const PanelClass<BadgeNotification> badge;

class ChoosyNotification : public BaseUIPanel {
public:
    // Neither of these two calls Show, so what they write tells just which one was chosen.
    void ShowWithParams(int) { seen += "int "; }
    void ShowWithParams(const std::string&, float) { seen += "text,float "; }
    int Double(int value) { return 2 * value; }
};

class PriceNotification : public BaseUIPanel {
public:
    // Takes 64 bits, so that a plain int given by a caller has to be widened on the way.
    void ShowWithParams(const std::string& good, int64_t price) {
        seen += good + std::to_string(price) + " ";
    }
};
const PanelClass<PriceNotification> price;

// A store with tabs and a long list, and no layout of its own.
class BazaarNotification : public BaseFullViewNotification {
public:
    struct Good : Elements {
        EL(Image, iconImg);
        EL(Label, nameTxt);
        EL(Button, buyBtn);
    };
    // Holds one row per good, while the offers below have rows only around the part that can be
    // seen.
    Rows<Good> goodItem{*this, "goodItem"};
    RecyclingRows<Good> offerList{*this, "offerList"};
    EL(Label, nameText);  // the tabs have an element of the same name
    EL(Button, refreshBtn);
    int bought = -1, page = -1;

    using BaseFullViewNotification::closeBtn;
    using BaseFullViewNotification::firstTabItemList;
    using BaseFullViewNotification::secondTabs;

protected:
    void SetData() override {
        titleText->text = "集市";
        downTipText->text = "每日刷新";
        isShowFirstList = isShowSecondList = isShowDownTips = true;
        // Set before the first tab is selected below, as that selection already fills the first
        // page.
        firstTabs.onSelect = [this](int index) { Fill(index); };
        CreateFirtTabItem({{0, "", "", "武器"}, {1, "", "", "药水"}, {2, "", "", "书"}});
        CreateSecondTabItem({{0, "Panels/button", "Panels/button_gold", "买"},
                             {1, "Panels/button", "Panels/button_gold", "卖"}});
        secondTabs.Select(1);
        firstTabs.Select(0);
    }

private:
    void Fill(int newPage) {
        page = newPage;
        nameText->text = "第" + std::to_string(page) + "页";
        // The pages hold 8, 5 and 2 goods, so going to a later tab has to take rows away.
        std::vector<std::string> goods(8 - 3 * page, "剑");
        goodItem.Fill(goods, [this](Good& item, const std::string& name, int index) {
            item.nameTxt->text = name + std::to_string(index);
            // The index is copied into the click, so each button keeps its own number after the
            // rows are filled.
            item.buyBtn->SetClick([this, index] { bought = index; });
        });
        offerList.Fill(1000,
                       [](Good& item, int index) { item.nameTxt->text = "特价" + std::to_string(index); });
    }
};

const PanelClass<BazaarNotification> bazaar;
const PanelClass<GreetingNotification> greeting;
// The name of an overloaded method doesn't tell which one is meant, so the parameter types are
// written out. The second list holds the methods that can be called by name.
const PanelClass<ChoosyNotification> choosy(
    {MethodOf<ChoosyNotification, ChoosyNotification, void, int>(&ChoosyNotification::ShowWithParams),
     MethodOf<ChoosyNotification, ChoosyNotification, void, const std::string&, float>(
         &ChoosyNotification::ShowWithParams)},
    {{"Double", MethodOf<ChoosyNotification>(&ChoosyNotification::Double)}});

class PanelsTest : public testing::Test {
protected:
    void SetUp() override {
        seen.clear();
        AssetPackage::Default().AddFolder("content");
        if (const char* art = std::getenv("VOBRK_ART")) AssetPackage::Default().AddFolder(art);
        UIPanelManager::Init();
    }
    void TearDown() override {
        World::Quit();
        AssetPackage::Default().Clear();
    }
    // Returns what was written since the last call and empties it, so each comparison covers one
    // step. Some tests call it just to forget what came before.
    std::string Seen() { return std::exchange(seen, ""); }
    Hand hand;
};

TEST_F(PanelsTest, OpenByNameWithoutALayoutAndHearEventsWhileShown) {
    EventDispatcher& bus = EventDispatcher::Instance();
    UIPanelManager::ShowPanel("GreetingNotification", "霜", 3);
    EXPECT_EQ(Seen(), "show ");
    auto* panel = UIPanelManager::GetPanel<GreetingNotification>();
    ASSERT_TRUE(panel);
    hand.Wait(0.5);
    EXPECT_NE(Ui::Dump().find("霜3"), std::string::npos);
    bus.Dispatcher("TestEvent");
    EXPECT_EQ(Seen(), "event ");

    EXPECT_TRUE(hand.Press(*panel->closeBtn));
    // The panel is still fading out here, yet it already hears nothing: only "hide " is found
    // below.
    bus.Dispatcher("TestEvent");
    hand.Wait(0.5);
    EXPECT_EQ(Seen(), "hide ");
    EXPECT_EQ(Ui::Dump().find("霜3"), std::string::npos);

    UIPanelManager::ShowPanel<GreetingNotification>();
    UIPanelManager::ShowPanel<GreetingNotification>();
    // Showing a panel that is already open hides it first and shows it again, with the same
    // object.
    EXPECT_EQ(Seen(), "show hide show ");
    EXPECT_EQ(UIPanelManager::GetPanel("GreetingNotification"), panel);
    bus.Dispatcher("TestEvent");
    EXPECT_EQ(Seen(), "event ");

    // With true the panel is destroyed after its fade, and the manager forgets it.
    UIPanelManager::HidePanel("GreetingNotification", true);
    hand.Wait(0.5);
    EXPECT_FALSE(UIPanelManager::HasPanel("GreetingNotification"));
}

TEST_F(PanelsTest, HearTheServersAnswersWhileShownOrForLife) {
    auto answer = [] {
        // An empty reply is enough, as the listeners only note that it came.
        NetSystemManager::OnEvent(180, NetSystemManager::GetProtocolBytes(S2C_SubmitInviteCode()), 0);
    };
    UIPanelManager::ShowPanel("GreetingNotification", "霜", 3);
    Seen();
    answer();
    EXPECT_EQ(Seen(), "always reply ");
    UIPanelManager::HidePanel("GreetingNotification");
    hand.Wait(0.5);
    Seen();
    answer();
    EXPECT_EQ(Seen(), "always ");
    // Even the lasting listener ends with the panel; otherwise the next reply would call into a
    // destroyed object.
    World::Destroy(UIPanelManager::GetPanel("GreetingNotification")->Owner());
    hand.Wait(0.1);
    answer();
    EXPECT_EQ(Seen(), "");
}

TEST_F(PanelsTest, HaveSubPanelsThatHearOnlyWhileTheyAreSeen) {
    auto answer = [] {
        NetSystemManager::OnEvent(180, NetSystemManager::GetProtocolBytes(S2C_SubmitInviteCode()), 0);
    };
    UIPanelManager::ShowPanel("DeskNotification");
    EXPECT_EQ(Seen(), "show ");  // creating the panel didn't count as showing it
    hand.Wait(0.5);
    EXPECT_NE(Ui::Dump().find("没有信件"), std::string::npos);
    answer();
    EXPECT_EQ(Seen(), "reply ");
    auto* panel = UIPanelManager::GetPanel<DeskNotification>();
    panel->lettersPage->Hide();
    answer();
    // The hidden page missed the reply, though its panel is still open.
    EXPECT_EQ(Seen(), "hide ");
    panel->lettersPage->Show();
    panel->Hide();
    hand.Wait(0.5);
    answer();
    // Hiding the desk hides its page as well: the desk writes nothing itself, so both words are
    // the page's.
    EXPECT_EQ(Seen(), "show hide ");
    const int looks = panel->lettersPage->looks;
    // Over the waits above, the timer of 0.1 s had time for more than two ticks.
    EXPECT_GT(looks, 2);
    hand.Wait(1);
    // Another second adds none, so the timer rests while the page is hidden.
    EXPECT_EQ(panel->lettersPage->looks, looks);
}

TEST_F(PanelsTest, AreGoneWithTheirSceneAndDontFadeOverTheNextOne) {
    UIPanelManager::ShowPanel<GreetingNotification>("Ada", 3);
    hand.Wait(0.5);
    const Ref<SceneObject> panel = UIPanelManager::GetPanel<GreetingNotification>()->Owner();
    UIPanelManager::HidePanel("GreetingNotification");
    hand.Wait(0.05);
    // After 0.05 s the fade is still under way. Without this check the last one would also pass if
    // the panel had vanished by itself.
    EXPECT_TRUE(panel->IsActive());
    SceneLoader::On().afterLoad.Raise("test");
    EXPECT_FALSE(panel->IsActive());
}

TEST_F(PanelsTest, BlockWhatLiesBehindUnlessTheyBelongToTheHud) {
    auto* behind = World::Create("behind", Canvas::Master().Owner())->AddComponent<Button>();
    // Off to the side, where a press meets no button of the panels themselves.
    behind->SetRect(1100, 500, 100, 100);
    for (auto [name, blocks] : {std::pair{"DeskNotification", true},
                                {"GreetingNotification", true},
                                {"BadgeNotification", false}}) {
        UIPanelManager::ShowPanel(name);
        hand.Wait(0.5);
        hand.Look(name);
        // A full panel catches the press even where it shows nothing.
        EXPECT_EQ(hand.Press(*behind), !blocks) << name;
        UIPanelManager::HidePanel(name);
        hand.Wait(0.5);
    }
}

TEST_F(PanelsTest, ShowATipForAsLongAsAButtonIsHeld) {
    auto* button = World::Create("button", Canvas::Master().Owner())->AddComponent<Button>();
    button->SetRect(600, 400, 80, 80);
    UIUtils::FastSetTipsBtn(*button, "一把剑", "剑");
    hand.Wait(0.1);
    // The middle of the button: 600 + 40 across, and 720 - (400 + 40) = 280 up from the bottom of
    // the screen.
    Input::OnTouch(1, TouchPhase::Began, {640, 280});
    hand.Wait(0.5);
    EXPECT_NE(Ui::Dump().find("一把剑"), std::string::npos);
    Input::OnTouch(1, TouchPhase::Ended, {640, 280});
    hand.Wait(0.5);
    EXPECT_EQ(Ui::Dump().find("一把剑"), std::string::npos);

    // A list may move the button away from the finger.
    button->onDrag.Add(Listener<PointerEvent>([&](PointerEvent) { button->anchoredPosition.x += 200; }));
    Input::OnTouch(1, TouchPhase::Began, {640, 280});
    hand.Wait(0.5);
    Input::OnTouch(1, TouchPhase::Moved, {640, 310});
    hand.Wait(0.5);
    // The finger wasn't lifted this time. The drag moved the button 200 units away from under it,
    // and that alone has to end the tip.
    EXPECT_EQ(Ui::Dump().find("一把剑"), std::string::npos);
}

TEST_F(PanelsTest, TakeAnyIntegerThatFitsAndSayWhatDoesNot) {
    UIPanelManager::ShowPanel("PriceNotification", "a", 1000);
    UIPanelManager::ShowPanel("PriceNotification", "b", uint16_t{7});
    // Narrowing is allowed as long as the value fits, as 3 does into an int.
    UIPanelManager::ShowPanel("GreetingNotification", "c", int64_t{3});
    EXPECT_EQ(Seen(), "a1000 b7 show ");
    EXPECT_EQ(UIPanelManager::GetPanel<GreetingNotification>()->greetingText->text, "c3");
    // Turns the exception into its text, and gives an empty text if the call was accepted.
    auto refused = [](const std::string& panel, auto... args) -> std::string {
        try {
            UIPanelManager::ShowPanel(panel, args...);
        } catch (const std::invalid_argument& error) {
            return error.what();
        }
        return "";
    };
    // Parameters are counted from 1. This value is 2 to the power of 40, too large for an int, so
    // it is refused rather than cut.
    EXPECT_EQ(refused("GreetingNotification", "d", int64_t{1} << 40),
              "GreetingNotification: parameter 2 takes int, not long 1099511627776");
    EXPECT_EQ(refused("PriceNotification", 5, 5),
              "PriceNotification: parameter 1 takes std::string, not int 5");
    // A fraction isn't turned into an integer, whatever its value.
    EXPECT_EQ(refused("PriceNotification", "e", 0.5f),
              "PriceNotification: parameter 2 takes long, not float");
    EXPECT_EQ(refused("PriceNotification", "e"), "PriceNotification takes 2 parameters, not 1");
}

TEST_F(PanelsTest, FullViewsHaveTabsAndSpaceForElementsWithoutALayout) {
    UIPanelManager::ShowPanel("BazaarNotification");
    hand.Wait(0.5);
    hand.Look("bazaar");
    auto* panel = UIPanelManager::GetPanel<BazaarNotification>();
    // The first page has 8 goods, so there is a fifth row with index 4.
    EXPECT_TRUE(hand.Press(*panel->goodItem[4].buyBtn));
    EXPECT_EQ(panel->bought, 4);
    // Row 900 has no widgets, because only rows near the visible part are made.
    EXPECT_TRUE(panel->offerList.Shown(0) && !panel->offerList.Shown(900));
    EXPECT_TRUE(hand.Press(*panel->refreshBtn));
    EXPECT_TRUE(hand.Press(panel->firstTabItemList[2].Button()));
    hand.Wait(0.1);
    EXPECT_EQ(panel->page, 2);
    // 8 - 3 * 2 = 2 goods remain on the third page.
    EXPECT_EQ(panel->goodItem.Count(), 2);
    // The chosen tab has the default text colour, and the others differ from it.
    EXPECT_EQ(panel->firstTabItemList[2].nameText->textColor, Color());
    EXPECT_NE(panel->firstTabItemList[0].nameText->textColor, Color());
    // Still the tab chosen when the panel was filled; the two rows of tabs don't influence each
    // other.
    EXPECT_EQ(panel->secondTabs.Selected(), 1);
    EXPECT_TRUE(hand.Press(*panel->closeBtn));
    EXPECT_FALSE(panel->IsShow());
}

TEST_F(PanelsTest, ChooseTheMethodByExactTypes) {
    UIPanelManager::ShowPanel("ChoosyNotification", 1);
    UIPanelManager::ShowPanel("ChoosyNotification", "a", 1.5f);
    UIPanelManager::ShowPanel("ChoosyNotification", "a", 1);  // no method fits: shown without the values
    // An unknown name is passed over without an exception.
    UIPanelManager::ShowPanel("NoSuchNotification", 1);
    EXPECT_EQ(Seen(), "int text,float ");
    EXPECT_TRUE(UIPanelManager::GetPanel("ChoosyNotification")->IsShow());
    // This panel has a single method for its parameters, so a wrong count is an error here, while
    // the panel with two methods above was shown anyway.
    EXPECT_THROW(UIPanelManager::ShowPanel("GreetingNotification", 1), std::invalid_argument);
    EXPECT_EQ(std::any_cast<int>(UIPanelManager::InvokePanelMethod("ChoosyNotification", "Double", {4})), 8);
    // A method that isn't registered gives an empty result instead of an exception.
    EXPECT_FALSE(UIPanelManager::InvokePanelMethod("ChoosyNotification", "Triple").has_value());
}

TEST_F(PanelsTest, AllOpenRunAndLeaveNothingBehind) { PanelWalk().Run(); }

}  // namespace
