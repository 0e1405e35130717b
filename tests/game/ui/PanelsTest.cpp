#include <gtest/gtest.h>

#include "engine/ui/Hand.h"
#include "engine/world/World.h"
#include "game/core/EventDispatcher.h"
#include "game/ui/UIPanelManager.h"

using namespace vobrk;

namespace {

std::string seen;

class GreetingNotification : public BaseUIPanel {
public:
    EL(Button, closeBtn);
    EL(Label, greetingText);
    void ShowWithParams(const std::string& name, int times) {
        greetingText->text = name + std::to_string(times);
        Show();
    }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        AddListener("TestEvent", On(this, &GreetingNotification::OnTestEvent));
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        seen += "show ";
    }
    void OnHide() override { seen += "hide "; }

private:
    void OnTestEvent() { seen += "event "; }
};

class ChoosyNotification : public BaseUIPanel {
public:
    void ShowWithParams(int) { seen += "int "; }
    void ShowWithParams(const std::string&, float) { seen += "text,float "; }
    int Double(int value) { return 2 * value; }
};

const PanelClass<GreetingNotification> greeting;
const PanelClass<ChoosyNotification> choosy(
    {MethodOf<ChoosyNotification, ChoosyNotification, void, int>(&ChoosyNotification::ShowWithParams),
     MethodOf<ChoosyNotification, ChoosyNotification, void, const std::string&, float>(
         &ChoosyNotification::ShowWithParams)},
    {{"Double", MethodOf<ChoosyNotification>(&ChoosyNotification::Double)}});

class PanelsTest : public testing::Test {
protected:
    void SetUp() override {
        seen.clear();
        UIPanelManager::Init();
    }
    void TearDown() override {
        World::Quit();
        AssetPackage::Default().Clear();
    }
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
    bus.Dispatcher("TestEvent");
    hand.Wait(0.5);
    EXPECT_EQ(Seen(), "hide ");
    EXPECT_EQ(Ui::Dump().find("霜3"), std::string::npos);

    UIPanelManager::ShowPanel<GreetingNotification>();
    UIPanelManager::ShowPanel<GreetingNotification>();
    EXPECT_EQ(Seen(), "show hide show ");
    EXPECT_EQ(UIPanelManager::GetPanel("GreetingNotification"), panel);
    bus.Dispatcher("TestEvent");
    EXPECT_EQ(Seen(), "event ");

    UIPanelManager::HidePanel("GreetingNotification", true);
    hand.Wait(0.5);
    EXPECT_FALSE(UIPanelManager::HasPanel("GreetingNotification"));
}

TEST_F(PanelsTest, ChooseTheMethodByExactTypes) {
    UIPanelManager::ShowPanel("ChoosyNotification", 1);
    UIPanelManager::ShowPanel("ChoosyNotification", "a", 1.5f);
    UIPanelManager::ShowPanel("ChoosyNotification", "a", 1);  // no such one: shown as it is
    UIPanelManager::ShowPanel("NoSuchNotification", 1);
    EXPECT_EQ(Seen(), "int text,float ");
    EXPECT_TRUE(UIPanelManager::GetPanel("ChoosyNotification")->IsShow());
    EXPECT_THROW(UIPanelManager::ShowPanel("GreetingNotification", 1), std::invalid_argument);
    EXPECT_EQ(std::any_cast<int>(UIPanelManager::InvokePanelMethod("ChoosyNotification", "Double", {4})), 8);
    EXPECT_FALSE(UIPanelManager::InvokePanelMethod("ChoosyNotification", "Triple").has_value());
}

}  // namespace
